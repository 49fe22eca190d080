#pragma once
// The input field for players' messages. With a rich label, it shows their emoji as pictures.

#include "engine/ui/text/InputField.h"

class RichInputField : public InputField {
public:
    void OnPointerUp(PointerEvent* event) override;

protected:
    // Intended: a field's check is for texts set by code or a phone's keyboard. No field for messages has one yet.
    bool ValidatesTyping() const override { return false; }
    int ShownPlace(int place) const override;
    int TextPlace(int shownPlace) const override;
    void PrepareLabel() override;
    Ptr<Text> GrowLabel() override;
};
