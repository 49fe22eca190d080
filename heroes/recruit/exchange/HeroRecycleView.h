/*
 * The screen's one lasting state is the list of chosen heroes; slots, rewards and the recycle
 * button are redrawn from it whenever it changes.
 */
#pragma once
// Recycles up to eight idle heroes for experience cards and rank points.

#include "heroes/core/HeroDefines.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroRecycleView : public UIActionBarBaseView {
public:
    static void Open();
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    void ShowChosen(const HeroCards& list);
    std::vector<std::string> ChosenUuids() const;
    void OpenPicker();
    void AskToRecycle();
    void PreviewAndRecycle();
    void SendRecycling();
    void OnRecycled(bool isSuccess);

    // Set only by ShowChosen, which keeps the display in step. It holds no nulls.
    HeroCards mChosen;
    Ref<Node> mSlots, mRecycleButton;
    Ref<StyledText> mRankPoints, mExpCards;
};
