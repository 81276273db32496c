#pragma once

class Atelier;

// The commands that copy a plan, a branch, or the witnesses and exhibits of an element.
void brancherCopier(Atelier &atelier);

// Those that paste them, and steps from a spreadsheet.
void brancherColler(Atelier &atelier);
