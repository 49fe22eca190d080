/*
 * Passes requests from other features on to the strike-backs' container and page. Each function
 * looks the container up anew and falls back to null, false or an empty list without it. The
 * functions for tabs work on the view that is on top instead, and the window for lent heroes
 * reports its result through the caller's callbacks.
 */
#include "battle/modes/RTSStrikeBack.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "app/localization/Lang.h"
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"
#include "battle/modes/strikeback/RTSStrikeBackMainView.h"
#include "heroes/posts/CommonHeroChangeView.h"
#include "ui/core/UIManager.h"

// ---- heroes that are lent ----

Ptr<HeroCardInfo> RTSStrikeBack::GetHeroCardInfoHelp(const std::string& uuid, bool needInHelpTime) {
    Ptr<RTSStrikeBackContainer> data = StrikeBacks();
    return data ? data->GetHeroCardInfoHelp(uuid, needInHelpTime) : nullptr;
}
HeroCards RTSStrikeBack::GetAllHeroHelp() { return StrikeBacks() ? StrikeBacks()->GetAllHeroHelp() : HeroCards(); }
bool RTSStrikeBack::IsUpHero(int32_t specId) { return StrikeBacks() && StrikeBacks()->IsUpHero(specId); }
void RTSStrikeBack::EnsureUpHeroes() {
    // An empty list counts as unknown, so calls repeat the request until heroes have arrived. The
    // heroes aren't there yet when this returns.
    if (StrikeBacks() && StrikeBacks()->UpHeroDatas.empty()) StrikeBacks()->SendGetMainInfoCmd();
}

namespace {

// If there are no candidates, a tap closes this and opens the page for requesting heroes.
class RTSJointHelpHeroChangeView : public CommonHeroChangeView {
    void OnClickCandidateNoneLabel() override {
        // The local reference keeps the provider alive, as the view and its member may be gone
        // after CloseAlert.
        const Ref<AbsHeroBehaviorDataProvider> provider = HeroBehaviorDataProvider;
        CloseAlert();
        provider->GoToGetHeroes();
    }
};

}  // namespace

void RTSJointHelpHeroChange::Open(UIActionBarBaseView& view, AbsHeroBehaviorDataProvider& provider,
                                  Ptr<ItemPresenterInfo> seated,
                                  Callback<Ref<HeroCardInfo>, Ref<HeroCardInfo>> onConfirm,
                                  Callback<Ref<HeroCardInfo>> onDemount) {
    const Ref<RTSJointHelpHeroChangeView> body =
        UIManager::CreateAccompanyAlert<RTSJointHelpHeroChangeView>(&view)->Content;
    // The alert already exists here, so provider and callbacks are set on its content afterwards.
    body->SetHeroBehaviorProvider(seated, provider);
    body->OnConfirmEvent = std::move(onConfirm);
    body->OnDemountEvent = std::move(onDemount);
}

// ---- its floor and its page ----

RefList<ItemPresenterInfo> RTSStrikeBack::GameLevelRewards(int32_t pos) {
    Ptr<StrikeBackLevelData> level = StrikeBacks() ? StrikeBacks()->GetGameLevelData(pos) : nullptr;
    return level ? level->GameLevelData->RewardsInfo : ItemPresenterInfoList();
}

void RTSStrikeBack::SetWon() {
    // Only marks the current attack as won; nothing is sent from here.
    if (StrikeBacks()) StrikeBacks()->AttackContext.Win = true;
}
bool RTSStrikeBack::EnterView() { return StrikeBacks() && StrikeBacks()->EnterView; }

namespace {

// Looks only at the topmost view. The result is null if that isn't an event's frame, or if the
// frame shows the page of another event.
Ptr<RTSStrikeBackMainView> OpenPage() {
    auto frame = UIManager::TryGetTopViewAsType<FragmentActivityViewBase>();
    return frame ? Cast<RTSStrikeBackMainView>(frame->SubView()) : nullptr;
}

}  // namespace

void RTSStrikeBack::ShowStrikeBackTab(int32_t tab) {
    Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeRTS_StrikeBack);
    // The page can be found only once its event's view is on top, hence the order. If it isn't
    // there yet, the tab stays unchanged.
    if (Ptr<RTSStrikeBackMainView> page = OpenPage()) page->ShowTabView(tab);
}
// Unlike ShowStrikeBackTab, this doesn't open the event's view first.
void RTSStrikeBack::ShowRequestTab() {
    if (Ptr<RTSStrikeBackMainView> page = OpenPage()) page->ShowTabView(RTSStrikeBackMainView::Request);
}
