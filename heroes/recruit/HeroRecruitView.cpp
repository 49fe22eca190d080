#include "heroes/recruit/HeroRecruitView.h"

#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/recruit/HeroLotteryHandler.h"
#include "heroes/recruit/HeroRecruitAnimation.h"
#include "heroes/recruit/HeroRecruitCells.h"
#include "heroes/recruit/HeroRecruitResultViews.h"
#include "heroes/recruit/RecruitParts.h"
#include "login/legal/JpLawViews.h"
#include "player/PlayerSystem.h"
#include "progression/purchases/PackOffers.h"

namespace {

RecruitController& ItemLotteries() { return Systems().Player()->RecruitCtrl; }

}  // namespace

void HeroRecruitView::Open() { Recruiting::OpenScreen<HeroRecruitView>(); }

void HeroRecruitView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_SHOP_NORMALBG_MUTEX, Lang::GetString(Lang::Recruit));
}

void HeroRecruitView::OnBind(Binder& node) {
    node("TypeTab", mTabs);
    node("TypeTab/HeroToggleButton/mHeroTip", mHeroRedDot);
    node("TypeTab/RobotToggleButton/mRobotTip", mRobotRedDot);
    node("TypeTab/AirPlaneToggleButton/mPlaneTip", mPlaneRedDot);
    node("mLayerContents", mHeroPools);
    node("mRecruitIntegrateTV", mItemPools);
    node("mNodeJapanLaw", mJapanLaw);
}

void HeroRecruitView::OnInitializeComponent() {
    RecruitAnimationController = Make<HeroRecruitAnimationController>();
    HeroLotteryHandler& lottery = Recruiting::Heroes().LotteryHandler;
    const auto showNewPools = [this] {
        ShowHeroPools();
        if (mAwaitedPool) ScrollTo(*mAwaitedPool);
    };
    if (lottery.FlagHeroLotteryUpdate) lottery.DoRefreshLotteryInfo({this, showNewPools});
    ShowHeroPools();
    Recruiting::Heroes()
        .HeroDataHandler.BagData.SubjectHeroSpace.Subscribe({this, &HeroRecruitView::Redraw})
        .AddTo(Disposables());

    // A stored value of the game: the day of his last visit.
    UserDefaultSecured::SetStringForKey("LastLoginYMD_HeroPalace" + Me().Uid,
                                        TimeHelper::GetGameDayTimeString(TimeHelper::GetNowTime(), "yyyy-MM-dd"));
    UserDefaultSecured::Flush();
    mJapanLaw->SetActive(UIJapanLaw::Condition());
    if (UIJapanLaw::Condition()) AddSubitemToNode<UIJapanLaw>(mJapanLaw);
    ItemLotteries().CmdUpdateInitData({this, &HeroRecruitView::ShowTypeTabs});
}

void HeroRecruitView::OnResume() {
    UIActionBarBaseView::OnResume();
    Redraw();
    HeroSpec::CheckPack();
}

void HeroRecruitView::OnUnloaded() {
    UIActionBarBaseView::OnUnloaded();
    mContexts.clear();
    if (const auto room = std::exchange(RecruitAnimationController, nullptr)) room->Dispose();
}

// ---- heroes ----

void HeroRecruitView::ShowHeroPools() {
    RefList<HeroRecruitContext> contexts;
    for (const Ref<HeroActivityObj>& page : Recruiting::Heroes().LotteryHandler.GenerateHeroActivityList()) {
        const Ref<HeroRecruitContext> context =
            mContexts.emplace_back(Make<HeroRecruitContext>(page, *RecruitAnimationController));
        context->OnRefresh = {this, &HeroRecruitView::Redraw};
        // The tutorial points at its free draw, which has to be in sight.
        const bool isFirst = page->Is(EnumHeroRecruitType::Common) && Recruiting::IsTaught();
        contexts.insert(isFirst ? contexts.begin() : contexts.end(), context);
    }
    ShowRows<HeroRecruitCell>(mHeroPools, contexts);
}

void HeroRecruitView::ScrollTo(EnumHeroRecruitType pool) {
    const RefList<HeroActivityObj> pages = Recruiting::Heroes().LotteryHandler.GenerateHeroActivityList();
    const auto page = std::ranges::find_if(pages, [pool](const auto& each) { return each->Is(pool); });
    if (page != pages.end()) mHeroPools->ScrollToCellIndex(static_cast<int>(page - pages.begin()));
    mAwaitedPool = page == pages.end() ? std::optional(pool) : std::nullopt;
}

void HeroRecruitView::Redraw() {
    for (const Ref<TableView>& table : {mHeroPools, mItemPools})
        if (table->GetNode()->IsActive()) table->RefreshDisplay();
    const HeroLotteryModel& model = Recruiting::Heroes().LotteryHandler.LotteryModel;
    mHeroRedDot->SetActive(model.CanFreeLotteryOne() || model.CanFreeLotteryTen());
    mRobotRedDot->SetActive(ItemLotteries().RobotRecruitBulb);
    mPlaneRedDot->SetActive(ItemLotteries().PlaneRecruitBulb);
}

// ---- robots and planes ----

// A tab's index is its type.
void HeroRecruitView::ShowTypeTabs() {
    const bool hasRobots = ItemLotteries().GetRobotRecruitTabShow(),
               hasPlanes = ItemLotteries().GetPlaneRecruitTabShow();
    if (!hasRobots && !hasPlanes) return;
    mTabs->SetActive(true);
    mTabs->InitTabs({Lang::GetString("recruit_tab_heroes"), Lang::GetString("recruit_tab_robots"),
                     Lang::GetString("recruit_tab_planes")});
    mTabs->SetTabActive(static_cast<int32_t>(EnumRecruitType::Robot), hasRobots);
    mTabs->SetTabActive(static_cast<int32_t>(EnumRecruitType::Airplane), hasPlanes);
    mTabs->onTabChanged.AddListener({this, &HeroRecruitView::OnType});
    Redraw();
}

void HeroRecruitView::OnType(int32_t index) {
    ItemLotteries().CurRecruitType = EnumRecruitType{index};
    mHeroPools->SetActive(index == 0);
    mItemPools->SetActive(index != 0);
    ShowItemPools({});  // those of the other tab don't stay when the server fails
    AskForItemPools();
}

void HeroRecruitView::AskForItemPools() {
    const EnumRecruitType type = ItemLotteries().CurRecruitType;
    if (type <= EnumRecruitType::Hero) return;
    const auto show = [this, type] {  // unless he has gone to another tab meanwhile
        if (ItemLotteries().CurRecruitType == type) ShowItemPools(ItemLotteries().RecruitIntegrateList);
    };
    ItemLotteries().GetRecruitPanelData(type, {this, show});
}

void HeroRecruitView::ShowItemPools(const RefList<RecruitIntegrateModel>& pools) {
    ShowRows<RecruitIntegrateCell>(mItemPools, pools, [this](RecruitIntegrateCell& cell, const Pool& pool) {
        cell.OnRecruitBtnClicked = {this, &HeroRecruitView::OnRecruitBtnClicked};
        cell.OnRecruitTimerEndBlock = {this, &HeroRecruitView::AskForItemPools};
        cell.Binding(pool);
    });
    Redraw();
}

void HeroRecruitView::OnRecruitBtnClicked(const Pool& pool, bool isTen, EnumRecruitPayType payType) {
    if (payType == EnumRecruitPayType::Free) return SendRecruitIntegrateCmd(pool, isTen, payType);
    const Ptr<ItemInfo> ticket = Bag().EnsureGetItemById(pool->CostItemId);
    if (!ticket) return;
    if (ticket->Count.Value() >= pool->NeedCount(isTen))
        SendRecruitIntegrateCmd(pool, isTen, payType);
    else if (pool->RecruitKind == EnumRecruitKind::Common)
        Recruiting::OfferGold(ticket->Name(), isTen ? pool->TenCostGoldCount : pool->OnceCostGoldCount,
                              {this, [=, this] { SendRecruitIntegrateCmd(pool, isTen, EnumRecruitPayType::Gold); }});
    else
        PackOffers::AskUnlessWithheld(ticket->Name(), PackOffers::Those(std::vector{ticket->Id}, ""));
}

void HeroRecruitView::SendRecruitIntegrateCmd(const Pool& pool, bool isTen, EnumRecruitPayType payType) {
    const auto showResult = [=, this](const ItemPresenterInfoList& won) { ShowItemResult(pool, isTen, won); };
    const auto play = [=, this](const ItemPresenterInfoList& won) {
        Redraw();
        RecruitAnimationController->OnPlayCompleted = {this, showResult};
        RecruitAnimationController->PlayAnimation(won);
    };
    ItemLotteries().SendRecruitIntegrateCmd(*pool, isTen, payType, {this, play});
}

// The button of the result always pays with items, however the last draw was paid.
void HeroRecruitView::ShowItemResult(const Pool& pool, bool isTen, const ItemPresenterInfoList& won) {
    const auto result = HeroRecruitResultDetailView::Open(won);
    Recruiting::SetIconNumberButtonInfo(result->RecruitButton(), Recruiting::DrawLabel(isTen), pool->CostItemId,
                                        pool->NeedCount(isTen));
    const auto recruitAgain = [=, this, alert = result.Raw()] {
        alert->CloseAlert();
        OnRecruitBtnClicked(pool, isTen, EnumRecruitPayType::Item);
    };
    result->OnRecruitAgain = {this, recruitAgain};
}
