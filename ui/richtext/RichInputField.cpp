/*
 * Lets an input field edit the typed text while a UIRichText label shows it with pictures, by
 * converting places between the two.
 */
#include "ui/richtext/RichInputField.h"

#include "engine/assets/Bind.h"
#include "engine/ui/Events.h"
#include "ui/richtext/UIRichText.h"

// A rich label takes the click, for its links.
void RichInputField::OnPointerUp(PointerEvent* event) {
    InputField::OnPointerUp(event);
    // The end of a drag doesn't activate the field.
    if (!event->Dragging) ActivateInputField();
}

int RichInputField::ShownPlace(int place) const {
    const Ptr<UIRichText> rich = Cast<UIRichText>(textComponent());
    // Another kind of label has no replacements to convert, so the place stays the same.
    return rich ? rich->ShownPlace(place) : place;
}

int RichInputField::TextPlace(int shownPlace) const {
    const Ptr<UIRichText> rich = Cast<UIRichText>(textComponent());
    return rich ? rich->MarkupPlace(shownPlace) : shownPlace;
}

void RichInputField::PrepareLabel() {
    InputField::PrepareLabel();
    if (Ptr<UIRichText> rich = Cast<UIRichText>(textComponent())) rich->SetMarkup(true);
}

Ptr<Text> RichInputField::GrowLabel() { return Bind<UIRichText>(GetNode(), "Text"); }
