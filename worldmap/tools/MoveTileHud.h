#pragma once
// The two buttons beside what is being placed on the map. The first may say what it costs:
//
//   preview->Hud()->Move()->SetSpriteName("icon_honor");  preview->Hud()->Move()->SetNumberText("200");
//   ... SetSpriteName2, SetNumberText2                    a second cost

#include "ui/alerts/UIAlertBody.h"

class TwoIconNumberButton;

class MoveTileHud : public UIAlertBody {
public:
    Callback<> ConfirmClicked, CancelClicked;  // however it goes, it was cancelled unless it was confirmed
    Ptr<TwoIconNumberButton> Move() const;     // none for a kind that has a button of its own
    void SetConfirmEnabled(bool enabled);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;

private:
    Ref<IconNumberButton> mMoveButton;
};
