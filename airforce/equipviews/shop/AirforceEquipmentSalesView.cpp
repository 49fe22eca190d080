/*
 * Shows the lotteries as rows and draws from them, with the black market on a second tab. Each
 * visit to the lottery page requests the list again, and every row then binds to one lottery and
 * shows its permanent or its scheduled half, depending on the model's class. A draw first checks
 * the tickets and, where equipment can be won, the room in the bag; then it locks the buttons,
 * sends the command and unlocks them when the request ends. While the recruiting switch is on,
 * Open leaves only the market.
 */
#include "airforce/equipviews/shop/AirforceEquipmentSalesView.h"

#include "airforce/equipviews/EquipViewParts.h"
#include "airforce/equipviews/shop/BlackMarketView.h"
#include "airforce/equipviews/shop/LotteryViews.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "city/items/RatioDataProvider.h"
#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "heroes/recruit/RecruitController.h"
#include "player/PlayerSystem.h"
#include "progression/purchases/PackOffers.h"

namespace {

// Title, Help and DrawText are text ids. PacksTitle is a text key, read only when the tickets for
// a scheduled draw have run out.
struct LotteryLook {
    const char *Background, *PoolIcon;
    int32_t Title, Help, DrawText;
    const char* PacksTitle;
};

// By EnumAfLotteryModelTpe.
constexpr LotteryLook lotteryLooks[] = {
    // "Supply drop", "Special supply drop", "Component drop"
    {"BG_airforce_equipment_sales", "icon_equipPool", 162907, 161116, 162944, ""},
    {"EquipRecruit", "icon_equipPool", 162940, 162941, 162922, "package_airforce_equip_lottery_card"},
    {"ComponetRecruit", "icon_chipPool", 162942, 162943, 162923, "package_airforce_chip_lottery_card"},
};

// The type is used directly as an index, so the table needs a row for every value, in the order of
// the enum.
const LotteryLook& LookOfLottery(EnumAfLotteryModelTpe type) { return lotteryLooks[static_cast<size_t>(type)]; }

// Only the permanent lottery gets the second text, which leads to the drop rates; the others end
// with the plain help text.
void ShowLotteryHelp(EnumAfLotteryModelTpe type) {
    constexpr int32_t ACTIVITY_ID = 57176;  // has the page with the drop rates
    const std::string help = Lang::GetString(LookOfLottery(type).Help);
    if (type != EnumAfLotteryModelTpe::Permanent) return GameHelpSpec::ShowHelpTips(help);
    GameHelpSpec::ShowHelpTips(help, Lang::GetString(Lang::DropRates),
                               ItemViews::Items().GetRatioDataProvider().GetFaqId(ACTIVITY_ID));
}

// One row of the lottery page. Its subscriptions belong to the binding (WhileBound), not to the
// cell's whole life, so that a cell bound to another lottery doesn't go on following the old one.
class AirforceEquipmentSalesViewCell : public UIItem {
public:
    void Binding(const Ref<AfLotteryModel>& model) {
        // Must come first, as Tickets() below finds the item through mLottery.
        mLottery = model;
        const LotteryLook& look = LookOfLottery(model->LotteryType);
        mBackground->SetHotImageId(look.Background);
        mPoolIcon->SetHotImageId(look.PoolIcon);
        mTitle->SetText(Lang::GetString(look.Title));
        mTicketIcon->SetHotImageId(Tickets().Icon());
        // The class of the model chooses the half to show and follow, while its LotteryType
        // chooses the look, so the two have to agree.
        const auto permanent = Cast<AfPermanentLotteryModel>(model);
        mPermanent->SetActive(bool(permanent));
        mSchedule->SetActive(!permanent);
        if (permanent) FollowPermanent(*permanent);
        if (const auto schedule = Cast<AfScheduleLotteryModel>(model)) FollowSchedule(*schedule);
        // The label follows the bag, so tickets that are spent or bought show without a new
        // binding.
        Tickets()
            .Count.Subscribe({this, [this](int64_t count) { mTickets->SetText(std::to_string(count)); }})
            .AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("Background", mBackground)("LblTitle", mTitle);
        node("Tickets/Icon", mTicketIcon)("Tickets/Count", mTickets);
        node("mBtnRewardPool", mPoolIcon, &AirforceEquipmentSalesViewCell::ShowPool);
        node("Permanent", mPermanent)("Schedule", mSchedule);
        node("Permanent/mBtnLotteryInfo", [] { ShowLotteryHelp(EnumAfLotteryModelTpe::Permanent); });
        node("Permanent/mBtnLotteryInfo/Count", mDraws);
        node("Permanent/OnceCountdown", mFreeDrawTimeLeft);
        node("Permanent/mBtnLeft", mDrawOnceButton, [this] { Draw(1); });
        node("Permanent/mBtnRight", mDrawTenButton, [this] { Draw(10); });
        node("Schedule/Time/Countdown", mTimeLeft);
        node("Schedule/mBtnCenter", mEventDrawButton, &AirforceEquipmentSalesViewCell::DrawScheduled);
    }

    // ShowLotteries has already dropped the lotteries whose ticket item is unknown, so a bound
    // cell has an item to find here.
    ItemInfo& Tickets() const { return EquipViews::Item(mLottery->ConsumeItemID); }

    void FollowPermanent(AfPermanentLotteryModel& lottery) {
        // Holding the model by reference works because mLottery keeps it alive while the cell is
        // bound. After 3 draws with LotteryCfgTimes at 20, the label reads "3/20".
        const auto showDraws = [this, &lottery](int32_t draws) {
            mDraws->SetText(Format("{0}/{1}", draws, lottery.LotteryCfgTimes));
        };
        lottery.LotteryTimes.Subscribe({this, showDraws}).AddTo(WhileBound());
        EquipViews::Air()
            .AirforceDataProvider.AirforceEquipFreeLotteryTimeLeft
            .Subscribe({this, &AirforceEquipmentSalesViewCell::ShowTimeToFreeDraw})
            .AddTo(WhileBound());
        constexpr GameEffect shorterWait{2280};  // live servers may give it; nothing of ours does
        // Read once for each binding, and it only colours the label; the time itself comes from
        // the data provider above.
        const bool isSooner = Systems().BuffComputation()->SumAllGameEffect(shorterWait).DoubleValue != 0;
        mFreeDrawTimeLeft->SetColorOverride(isSooner ? EnumTextStyleColorOverride::Green
                                                     : EnumTextStyleColorOverride::None);
    }

    // Called with each new value of the time left. Fractions are cut off: at 0.4 seconds the draw
    // isn't free yet, though the label already gives the time for 0 seconds.
    void ShowTimeToFreeDraw(double seconds) {
        const bool isFree = seconds <= 0;
        mDrawOnceButton->SetButtonText(Lang::GetString(isFree ? "recruit_free_one" : "162944"));  // "Draw once"
        mFreeDrawTimeLeft->SetText(
            isFree ? "" : Lang::GetString("recruit_free_desc", TimeSpec::SecondsToTimeString(Truncate32(seconds))));
    }

    void FollowSchedule(const AfScheduleLotteryModel& lottery) {
        mEventDrawButton->SetButtonText(Lang::GetString(LookOfLottery(lottery.LotteryType).DrawText));
        // The way of writing is set before Until gives the label its end time. EndTime is read
        // once here, so a changed end shows only after another binding.
        mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
        mTimeLeft->SetActive(lottery.EndTime.Value() != 0);  // the server may name no end
        mTimeLeft->Until(lottery.EndTime.Value());
    }

    void ShowPool() {
        const EnumAfLotteryModelTpe type = mLottery->LotteryType;
        const auto control = Make<EquipmentSalesPoolRewardViewControl>();
        control->OnClickItemCellAction = &EquipViews::ShowContentOf;
        // Captures the type, not the cell, so the help button of the pool's window works whatever
        // becomes of this row.
        control->OnClickHelpBtnAction = [type] { ShowLotteryHelp(type); };
        EquipViews::Air().UIController.ShowAirforceMultiLotteryRewardView(control, mLottery->LotteryRewardPool,
                                                                          EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX,
                                                                          Lang::GetString(LookOfLottery(type).Title));
    }

    // He can't draw again until the request has ended, in whatever way.
    void SetButtonsEnabled(bool isEnabled) {
        // Covers the buttons of both halves, though only one half is visible, so the callers
        // needn't know which kind of lottery is bound.
        for (const auto& button : {mDrawOnceButton, mDrawTenButton, mEventDrawButton})
            button->SetInteractable(isEnabled);
    }
    Callback<> EnablingButtons() {
        return {this, [this] { SetButtonsEnabled(true); }};
    }

    // Bound only to the two buttons of the permanent half, which is why the cast below can count
    // on the model's class. The room in the bag is checked first, even for a free draw.
    void Draw(int32_t times) {
        if (!EquipViews::Air().AirforceDataProvider.CheckEquipBagNum()) return;
        const int64_t nextFreeDraw = Cast<AfPermanentLotteryModel>(mLottery)->NextFreeTime.Value();
        // Only a single draw can be free. With no tickets, Draw(1) still goes through once
        // NextFreeTime has come, while Draw(10) with 9 tickets always ends at the pack offers.
        const bool free = times == 1 && TimeHelper::GetWorldTimestampInSec() >= nextFreeDraw;
        if (!free && Tickets().Count.Value() < times)
            return PackOffers::TellLack(Tickets().Name(), PackOffers::Those(EnumIAPResType::AirforceLotteryCard));
        // The pool is captured now, since the cell may be bound to another lottery when the answer
        // comes.
        const auto show = [pool = mLottery->LotteryRewardPool](const ItemPresenterInfoList& prizes,
                                                               const std::string& error) {
            if (!error.empty()) UIManager::CreateConfirmAlert(Lang::TextOrKey(error));
            if (prizes.size() > 1) ItemViews::Items().ShowGetRewardListAlert(prizes);
            // A single prize runs on the reel among cards of the pool, several go straight to the
            // list. With no prizes only the error, if there is one, is shown.
            if (prizes.size() == 1)
                EquipViews::Air().UIController.ShowAfEquipLotteryAniView(GetAniItemPool(pool, prizes[0]), prizes[0]);
        };
        // Locked before sending, so that the unlocking callback can't come first and leave the
        // buttons disabled.
        SetButtonsEnabled(false);
        EquipViews::Air().CommandControl.SendAirplaneEquipSaleCommand(Bag().GetItemUUID(Tickets().Id), times, free,
                                                                      {this, show}, EnablingButtons());
    }

    void DrawScheduled() {
        const EnumAfLotteryModelTpe type = mLottery->LotteryType;
        // Only the equipment lottery needs room in the equipment bag; the component one goes on
        // without this check.
        if (type == EnumAfLotteryModelTpe::EquipSchedule && !EquipViews::Air().AirforceDataProvider.CheckEquipBagNum())
            return;
        // One ticket is enough, as a click makes one draw and the command carries no number of
        // draws. The packs offered are narrowed to those for this very ticket.
        if (Tickets().Count.Value() <= 0)
            return PackOffers::TellLack(Tickets().Name(),
                                        PackOffers::Those(EnumIAPItemType::TriggerIapType10, std::vector{Tickets().Id},
                                                          Lang::GetString(LookOfLottery(type).PacksTitle)));
        // Captures nothing of the cell, so the prizes can be shown even if the row has gone by
        // then; only the unlocking is tied to the cell.
        const auto show = [](const ItemPresenterInfoList& prizes) {
            ItemViews::Items().ShowGetRewardListAlert(prizes);
        };
        SetButtonsEnabled(false);
        EquipViews::Air().CommandControl.SendAirEquipsActivityLotteryCommand(
            Bag().GetItemUUID(Tickets().Id), static_cast<int32_t>(type), show, EnablingButtons());
    }

    Ref<AfLotteryModel> mLottery;
    Ref<UIHotImage> mBackground, mPoolIcon, mTicketIcon;
    Ref<StyledText> mTitle, mTickets, mDraws, mFreeDrawTimeLeft;
    Ref<StyledButton> mDrawOnceButton, mDrawTenButton, mEventDrawButton;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mPermanent, mSchedule;
};

// Requests the lotteries at each visit.
class AfLotteryPage : public UIItem {
    void OnBind(Binder& node) override { node("", mLotteries); }
    void OnShow() override {
        // The callback gets no list: ShowLotteries reads it from AfEquipsSellControll, which has
        // to be filled by the time the request ends.
        EquipViews::Air().CommandControl.SendGetEquipsSellInfoCommand({this, &AfLotteryPage::ShowLotteries});
    }
    // Lotteries whose ticket is an unknown item are hidden.
    void ShowLotteries() {
        // A copy, so the erasing below hides rows here without taking lotteries from the
        // controller's own list.
        RefList<AfLotteryModel> lotteries = EquipViews::Air().AfEquipsSellControll.ListLotteryModel;
        std::erase_if(lotteries, [](const auto& each) { return !Bag().EnsureGetItemById(each->ConsumeItemID); });
        ShowRows<AirforceEquipmentSalesViewCell>(mLotteries, lotteries);
    }

    Ref<TableView> mLotteries;
};

}  // namespace

AirforceEquipmentSalesView::AirforceEquipmentSalesView()
    : AfTabbedView("161604", {{"airforce_tab_lotteries", NewPage<AfLotteryPage>},  // "Supplies"
                              {"airforce_tab_market", NewPage<BlackMarketView>}}) {}

// The wanted tab counts only while the switch is off. Otherwise the market opens whatever was
// asked for.
void AirforceEquipmentSalesView::Open(EnumEquipmentSalesTab tab) {
    const auto view = UIManager::CreateActionBarView<AirforceEquipmentSalesView>();
    if (!Systems().Player()->RecruitCtrl.RecruitPlaneSwitch) return view->ShowView(tab);
    // The lotteries are in the recruiting centre then.
    view->ShowView(EnumEquipmentSalesTab::enBlackMarket);
    // Without the tab bar he can't get from the market to the lotteries page, and the title is
    // changed to suit a store alone.
    view->mTabs->SetActive(false);
    view->ActionProvider->SetTitle(Lang::GetString("set_equip_store"));
}
