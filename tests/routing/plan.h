#pragma once

#include "support/plan.h"
