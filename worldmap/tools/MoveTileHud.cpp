/*
 * Hands the taps on the two buttons beside a placing preview to callbacks that the preview sets.
 */
#include "worldmap/tools/MoveTileHud.h"

#include "ui/ViewParts.h"

void MoveTileHud::OnBind(Binder& node) {
    node("BtnMove", mMoveButton, [this] { ConfirmClicked(); });
    node("BtnCancel", [this] { CancelClicked(); });
}

// An action that costs nothing shows a tick.
void MoveTileHud::OnInitializeComponent() {
    if (const Ptr<TwoIconNumberButton> move = MoveButton()) {
        move->SetSpriteName("map_place");
        move->SetIconSprite2(nullptr);
    }
}

Ptr<TwoIconNumberButton> MoveTileHud::MoveButton() const { return Cast<TwoIconNumberButton>(mMoveButton); }

void MoveTileHud::SetConfirmEnabled(bool enabled) {
    if (mMoveButton) mMoveButton->SetInteractable(enabled);
}

void MoveTileHud::OnDestroy() {
    // The preview answers this with Close, so it ends with its window. If it is already disposed,
    // it ignores the call.
    CancelClicked();
    UIAlertBody::OnDestroy();
}
