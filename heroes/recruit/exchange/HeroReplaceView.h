/*
 * Declares a screen that keeps two heroes, the old one and the new one, and has separate steps for
 * choosing, asking for another and replacing. The handler and the pair are only forward-declared
 * here, so a source that calls into them must include their headers.
 */
#pragma once
// The chosen hero beside the one who would come instead.

#include "heroes/core/HeroDefines.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroReplaceHandler;
class HeroReplacePair;
class UIRedPointDigital;

class HeroReplaceView : public UIActionBarBaseView {
public:
    static void Open();
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnPoolKnown();
    void ShowHeroes();

    void OnChoose();
    void ChooseHero(Ptr<HeroCardInfo> hero);
    void OnPool();
    void OnAskForAnother();
    void AskForAnother();
    void SetPlayingEffect(bool isPlaying);
    void OnReplace();
    void PreviewAndReplace();
    void DoReplace();

    Ref<HeroReplaceHandler> mHandler;
    Ref<HeroCardInfo> mOldHero, mNewHero;
    Ref<HeroReplacePair> mPair;
    Ref<UIButton> mRefreshButton, mReplaceButton;
    Ref<UIRedPointDigital> mRefreshBadge;
    bool mIsPlayingEffect = false;
};
