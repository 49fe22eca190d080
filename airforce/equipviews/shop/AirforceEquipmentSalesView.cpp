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

const LotteryLook& LookOfLottery(EnumAfLotteryModelTpe type) { return lotteryLooks[static_cast<size_t>(type)]; }

void ShowLotteryHelp(EnumAfLotteryModelTpe type) {
    constexpr int32_t ACTIVITY_ID = 57176;  // has the page with the drop rates
    const std::string help = Lang::GetString(LookOfLottery(type).Help);
    if (type != EnumAfLotteryModelTpe::Permanent) return GameHelpSpec::ShowHelpTips(help);
    GameHelpSpec::ShowHelpTips(help, Lang::GetString(Lang::DropRates),
                               ItemViews::Items().GetRatioDataProvider().GetFaqId(ACTIVITY_ID));
}

class AirforceEquipmentSalesViewCell : public UIItem {
public:
    void Binding(const Ref<AfLotteryModel>& model) {
        mInfoModel = model;
        const LotteryLook& look = LookOfLottery(model->LotteryType);
        mBackground->SetHotImageId(look.Background);
        mPoolIcon->SetHotImageId(look.PoolIcon);
        mLblTitle->SetText(Lang::GetString(look.Title));
        mTicketIcon->SetHotImageId(Tickets().Icon());
        const auto permanent = Cast<AfPermanentLotteryModel>(model);
        mPermanent->SetActive(bool(permanent));
        mSchedule->SetActive(!permanent);
        permanent ? FollowPermanent(*permanent) : FollowSchedule(*Cast<AfScheduleLotteryModel>(model));
        Tickets()
            .Count.Subscribe({this, [this](int64_t count) { mLblTickets->SetText(std::to_string(count)); }})
            .AddTo(WhileBound());
    }

private:
    void OnBind(Binder& node) override {
        node("Background", mBackground)("LblTitle", mLblTitle);
        node("Tickets/Icon", mTicketIcon)("Tickets/Count", mLblTickets);
        node("mBtnRewardPool", mPoolIcon, &AirforceEquipmentSalesViewCell::ShowPool);
        node("Permanent", mPermanent)("Schedule", mSchedule);
        node("Permanent/mBtnLotteryInfo", [] { ShowLotteryHelp(EnumAfLotteryModelTpe::Permanent); });
        node("Permanent/mBtnLotteryInfo/Count", mLblLotteryCount);
        node("Permanent/OnceCountdown", mLblOnceCountdown);
        node("Permanent/mBtnLeft", mBtnLeft, [this] { Draw(1); });
        node("Permanent/mBtnRight", mBtnRight, [this] { Draw(10); });
        node("Schedule/Countdown", mCountdown);
        node("Schedule/mBtnCenter", mBtnCenter, &AirforceEquipmentSalesViewCell::DrawScheduled);
    }

    ItemInfo& Tickets() const { return EquipViews::Item(mInfoModel->ConsumeItemID); }

    void FollowPermanent(AfPermanentLotteryModel& lottery) {
        const auto showDraws = [this, &lottery](int32_t draws) {
            mLblLotteryCount->SetText(Format("{0}/{1}", draws, lottery.LotteryCfgTimes));
        };
        const auto showWait = [this](double seconds) {
            // "Draw once"
            mBtnLeft->SetButtonText(seconds > 0 ? Lang::GetString(162944) : Lang::GetString("recruit_free_one"));
            mLblOnceCountdown->SetText(
                seconds > 0 ? Lang::GetString("recruit_free_desc", TimeSpec::SecondsToTimeString(Truncate32(seconds)))
                            : "");
        };
        lottery.LotteryTimes.Subscribe({this, showDraws}).AddTo(WhileBound());
        EquipViews::Air()
            .AirforceDataProvider.AirforceEquipFreeLotteryTimeLeft.Subscribe({this, showWait})
            .AddTo(WhileBound());
        constexpr GameEffect shorterWait{2280};  // live servers may give it; nothing of ours does
        const bool isSooner = Systems().BuffComputation()->SumAllGameEffect(shorterWait).DoubleValue != 0;
        mLblOnceCountdown->SetColorOverride(isSooner ? EnumTextStyleColorOverride::Green
                                                     : EnumTextStyleColorOverride::None);
    }

    void FollowSchedule(const AfScheduleLotteryModel& lottery) {
        mBtnCenter->SetButtonText(Lang::GetString(LookOfLottery(lottery.LotteryType).DrawText));
        mCountdown->Write = &TimeSpec::SecondsToTimeString;
        mCountdown->Until(lottery.EndTime.Value());
    }

    void ShowPool() {
        const EnumAfLotteryModelTpe type = mInfoModel->LotteryType;
        const auto control = Make<EquipmentSalesPoolRewardViewControl>();
        control->OnClickItemCellAction = &EquipViews::TellOfPrize;
        control->OnClickHelpBtnAction = [type] { ShowLotteryHelp(type); };
        EquipViews::Air().UIController.ShowAirforceMultiLotteryRewardView(control, mInfoModel->LotteryRewardPool,
                                                                          EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX,
                                                                          Lang::GetString(LookOfLottery(type).Title));
    }

    // Disables the buttons. The result enables them again, and must be called however the request ends.
    Callback<> RestButtons() {
        const auto enable = [this](bool isEnabled) {
            for (const auto& button : {mBtnLeft, mBtnRight, mBtnCenter}) button->SetInteractable(isEnabled);
        };
        enable(/*isEnabled=*/false);
        return {this, [enable] { enable(/*isEnabled=*/true); }};
    }

    void Draw(int32_t times) {
        if (!EquipViews::Air().AirforceDataProvider.CheckEquipBagNum()) return;
        const bool free = times == 1 && TimeHelper::GetWorldTimestampInSec() >=
                                            Cast<AfPermanentLotteryModel>(mInfoModel)->NextFreeTime.Value();
        if (!free && Tickets().Count.Value() < times)
            return PackOffers::TellLack(Tickets().Name(), PackOffers::Those(EnumIAPResType::AirforceLotteryCard));
        const auto show = [pool = mInfoModel->LotteryRewardPool](const ItemPresenterInfoList& prizes,
                                                                 const std::string& error) {
            if (!error.empty()) UIManager::CreateConfirmAlert(Lang::TextOrKey(error));
            if (prizes.size() > 1) ItemViews::Items().ShowGetRewardListAlert(prizes);
            if (prizes.size() == 1)
                EquipViews::Air().UIController.ShowAfEquipLotteryAniView(GetAniItemPool(pool, prizes[0]), prizes[0]);
        };
        EquipViews::Air().CommandControl.SendAirplaneEquipSaleCommand(Bag().GetItemUUID(Tickets().Id), times, free,
                                                                      {this, show}, RestButtons());
    }

    void DrawScheduled() {
        const EnumAfLotteryModelTpe type = mInfoModel->LotteryType;
        if (type == EnumAfLotteryModelTpe::EquipSchedule && !EquipViews::Air().AirforceDataProvider.CheckEquipBagNum())
            return;
        if (Tickets().Count.Value() <= 0)
            return PackOffers::TellLack(Tickets().Name(),
                                        PackOffers::Those(EnumIAPItemType::TriggerIapType10, std::vector{Tickets().Id},
                                                          Lang::GetString(LookOfLottery(type).PacksTitle)));
        const auto show = [](const ItemPresenterInfoList& prizes) {
            ItemViews::Items().ShowGetRewardListAlert(prizes);
        };
        EquipViews::Air().CommandControl.SendAirEquipsActivityLotteryCommand(
            Bag().GetItemUUID(Tickets().Id), static_cast<int32_t>(type), show, RestButtons());
    }

    Ref<AfLotteryModel> mInfoModel;
    Ref<UIHotImage> mBackground, mPoolIcon, mTicketIcon;
    Ref<StyledText> mLblTitle, mLblTickets, mLblLotteryCount, mLblOnceCountdown;
    Ref<StyledButton> mBtnLeft, mBtnRight, mBtnCenter;
    Ref<CountdownLabel> mCountdown;
    Ref<Node> mPermanent, mSchedule;
};

// Requests the lotteries at each visit.
class AfLotteryPage : public UIItem {
    void OnBind(Binder& node) override { node("", mTableView); }
    void OnShow() override {
        EquipViews::Air().CommandControl.SendGetEquipsSellInfoCommand({this, &AfLotteryPage::ShowLotteries});
    }
    // Lotteries whose ticket is an unknown item are hidden.
    void ShowLotteries() {
        RefList<AfLotteryModel> lotteries = EquipViews::Air().AfEquipsSellControll.ListLotteryModel;
        std::erase_if(lotteries, [](const auto& each) { return !Bag().EnsureGetItemById(each->ConsumeItemID); });
        ShowRows<AirforceEquipmentSalesViewCell>(mTableView, lotteries);
    }

    Ref<TableView> mTableView;
};

}  // namespace

AirforceEquipmentSalesView::AirforceEquipmentSalesView()
    : AfTabbedView("161604", {{"airforce_tab_lotteries", NewPage<AfLotteryPage>},  // "Supplies"
                              {"airforce_tab_market", NewPage<BlackMarketView>}}) {}

void AirforceEquipmentSalesView::Open(EnumEquipmentSalesTab tab) {
    const auto view = UIManager::CreateActionBarView<AirforceEquipmentSalesView>();
    if (!Systems().Player()->RecruitCtrl.RecruitPlaneSwitch) return view->ShowView(tab);
    // The lotteries are in the recruiting centre then.
    view->ShowView(EnumEquipmentSalesTab::enBlackMarket);
    view->mTabView->SetActive(false);
    view->ActionProvider->SetTitle(Lang::GetString("set_equip_store"));
}
