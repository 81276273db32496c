#pragma once

#include <QStringView>

#include <optional>

// A block of tagged text: "<TAG>content</TAG>", "<TAG ID=12>content</TAG>". It ends at the first
// closing tag of its name, so it holds no block of that name.
struct Bloc {
    QStringView strContenu;
    int lId = 0;  // the number of the first attribute
    int lId2 = 0; // and of the second
};

// Takes a block off the front of the text. Its opening tag has exactly the attributes given, each
// with a number made of digits. Nothing, and the text stays, when it doesn't begin with a whole
// block of that kind.
std::optional<Bloc> FIC_LectureBloc(QStringView &strTexte, QStringView strBalise,
                                    QStringView strAttribut1 = {}, QStringView strAttribut2 = {});
