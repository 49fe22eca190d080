#pragma once
// What a field draws over its label: the caret, or what is selected. For the files of InputField.

#include "engine/ui/text/InputField.h"

constexpr char32_t endOfText = 3;  // the Enter of some number pads

inline bool IsHighSurrogate(char16_t unit) { return (unit & 0xFC00) == 0xD800; }
inline bool IsLowSurrogate(char16_t unit) { return (unit & 0xFC00) == 0xDC00; }
std::u16string Utf16Of(char32_t character);  // nothing for 0

class InputCaret : public Graphic {
public:
    Ref<InputField> Field;

    void OnPopulateMesh(MeshBuilder& mesh) override {
        if (Field) Field->FillCaret(mesh);
    }
    void ListFields(Fields& f) override {
        Graphic::ListFields(f);
        f("field", Field);
    }
};
