/*
 * Shows a card for each bonus hero, with one button whose action depends on the data: start a
 * trial, open a pack offer or go to recruiting. ShowHero settles the action and the caption; then
 * ShowTrialTime, called by it and by a timer each second, overrides the caption while a trial
 * runs. Both read the container's TrialData, so the nodes switch together.
 */
#include "battle/modes/strikeback/RTSJointUpHeroView.h"

#include "app/specs/SmallSpecs.h"
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"
#include "config/types/GuideTarget.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"

namespace {

class RTSJointUpHeroNode : public UIItem {
public:
    void ShowHero(int32_t index) {
        constexpr float cardSize = 120;
        RTSStrikeBackContainer& data = *StrikeBacks();
        mHero = data.UpHeroDatas[index];  // a reference of its own, as the list may be refilled while this is open
        // The list of ways is parallel to UpHeroDatas: the same index fits both. An available
        // trial comes before the way the server gave, whichever hero this is.
        mWay = data.TrialData.CanUseUpHero ? RTSStrikeBackContainer::Trial : data.UpHeroGoType[index];
        const Ref<ItemPresenter> card = AddSubitemToNode<ItemPresenter>(mCardPlace);
        card->SetContext(mHero);
        card->SetContextScaleSize({cardSize, cardSize});
        const bool isOwned = OwnHeroes().HasHero(mHero->Id);
        mGetButton->SetActive(!isOwned);
        mDescription->SetText(isOwned ? Lang::GetString(115216) : mHero->Name());  // "This hero is yours."
        if (data.TrialData.CanUseUpHero)
            ShowButton(ButtonStyleEnum::LargeButtonNormalYellow, Lang::GetString("shouchong_trylvbu"));  // "Try"
        else
            ShowButton(ButtonStyleEnum::LargeButtonNormalGreen, Lang::GetString(105086));  // "Get"
        // Has to come last, as it replaces the style and caption set above. Called earlier, a
        // running trial would show "Get" or "Try" until the next tick.
        ShowTrialTime();
    }

private:
    void OnBind(Binder& node) override {
        node("mNodeHero", mCardPlace)("mlblDesc", mDescription)("mbtnHero", mGetButton, &RTSJointUpHeroNode::OnGetHero);
    }
    void OnInitGuideObjIdentify() override {
        mGuide.AddIdentify(mGetButton->GetNode(), {Idientify_Index_Enum::Rtsjointupheronode_50010500});
    }
    void OnInitializeComponent() override {
        Timer::Every(1, {this, &RTSJointUpHeroNode::ShowTrialTime}).AddTo(Disposables());
    }

    void ShowButton(ButtonStyleEnum style, const std::string& text) {
        mGetButton->SetStyle(style);
        mGetButton->SetButtonText(text);
    }

    // While a hero is on trial, the buttons of all heroes show the trial's time left, and can't be pressed.
    void ShowTrialTime() {
        const HeroCards& trials = StrikeBacks()->TrialData.TrialHeroes;
        // Without a trial the button keeps what ShowHero gave it.
        if (trials.empty()) return;
        // HelpEndTime is in milliseconds and the clock in seconds. An end at 60999 is second 60;
        // at second 50 that leaves 10, and from second 60 on the button can be pressed again.
        const int64_t left = trials.back()->HelpEndTime / DateTime::Second - TimeHelper::GetWorldTimestampInSec();
        mGetButton->SetInteractable(left <= 0);
        if (left > 0)
            ShowButton(ButtonStyleEnum::LargeButtonNormalYellow,
                       TimeSpec::SecondsToTimeString(static_cast<int32_t>(left)));
        else
            ShowButton(ButtonStyleEnum::LargeButtonNormalGreen, Lang::GetString(105086));  // "Get"
    }

    void OnGetHero() {
        const int32_t hero = mHero->Id;
        // Trial and Packages go on to the closing below. Recruit leaves the method itself, and if
        // the feature is still locked the alert stays open. A way outside the enum does nothing.
        switch (mWay) {
            case RTSStrikeBackContainer::Trial: StrikeBacks()->SendTrialHeroCmd(hero); break;
            case RTSStrikeBackContainer::Packages: PackOffers::Show(hero); break;
            case RTSStrikeBackContainer::Recruit:
                if (!CheckUnlocked(EnumUnlockType::YXZM)) return;
                UIManager::BackToUIMain();
                return Systems().Hero()->ShowHeroRecruitView();
            default: return;
        }
        if (Ptr<RTSJointUpHeroView> view = TopAlert<RTSJointUpHeroView>()) view->CloseContainer();
    }

    Ref<HeroCardInfo> mHero;
    RTSStrikeBackContainer::GoType mWay{};
    Ref<Node> mCardPlace;
    Ref<StyledText> mDescription;
    Ref<StyledButton> mGetButton;
};

}  // namespace

void RTSJointUpHeroView::OnBind(Binder& node) { node("mContentNode/mHeroLayer", mHeroes); }

void RTSJointUpHeroView::OnInitializeComponent() {
    ShowItems<RTSJointUpHeroNode>(
        mHeroes, StrikeBacks()->UpHeroDatas,
        [](RTSJointUpHeroNode& node, const Ref<HeroCardInfo>&, int index) { node.ShowHero(index); });
}
