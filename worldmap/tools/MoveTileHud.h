#pragma once
// The two buttons beside what is being placed on the map. The first may say what it costs:
//
//   preview->Hud()->MoveButton()->SetSpriteName("icon_honor");
//   preview->Hud()->MoveButton()->SetNumberText("200");
//   ... SetSpriteName2, SetNumberText2                          a second cost

#include "ui/alerts/UIAlertBody.h"

class TwoIconNumberButton;

class MoveTileHud : public UIAlertBody {
public:
    Callback<> ConfirmClicked;
    Callback<> CancelClicked;                     // also called whenever it closes, even after a confirmation
    Ptr<TwoIconNumberButton> MoveButton() const;  // none for a kind that has a button of its own
    void SetConfirmEnabled(bool enabled);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;

private:
    Ref<IconNumberButton> mMoveButton;
};
