#pragma once
// The input field for players' messages. With a rich label, it shows their emoji as pictures.

#include "engine/ui/text/InputField.h"

class RichInputField : public InputField {
public:
    void OnPointerUp(PointerEvent* event) override;

protected:
    bool ValidatesTyping() const override { return false; }
    int ShownPlace(int place) const override;
    int TextPlace(int shownPlace) const override;
    void PrepareLabel() override;
    Ptr<Text> GrowLabel() override;
};
