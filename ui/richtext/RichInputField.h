#pragma once
// The game's field for what players say: with a rich label it shows their emoji as pictures.

#include "engine/ui/text/InputField.h"

class RichInputField : public InputField {
protected:
    // It takes what is typed as it comes; texts set by code and those of a phone's keyboard are checked.
    bool ValidatesTyping() const override { return false; }
    int ShownPlace(int place) const override;
    int TextPlace(int shownPlace) const override;
    void PrepareLabel() override;
    Ptr<Text> GrowLabel() override;
};
