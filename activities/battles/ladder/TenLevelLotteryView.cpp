#include "activities/battles/ladder/TenLevelLotteryView.h"

#include "activities/battles/ladder/LadderCompetitionActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/RewardSpec.h"
#include "city/rewards/RewardItemFactory.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Ladder {

namespace {

class TenLevelLotteryViewCell : public UIItem {
public:
    void Binding(const Ref<TenLevelLotteryRankModel>& winner, int32_t index) {
        const std::string name = WorldMapSpec::GetFormattedPlayerNameFlat(winner->AllianceAbbr, winner->Name);
        mRank->SetText(std::to_string(index + 1));
        mName->SetText(Format("K{0} {1}", winner->Server, AsTyped(name)));
        mGold->SetText(Format("{0:N0}", winner->Gold));
    }

private:
    void OnBind(Binder& node) override { node("m_lblRank", mRank)("m_lblName", mName)("m_lblGold", mGold); }

    Ref<StyledText> mRank, mName, mGold;
};

int32_t TicketCount() { return LadderCompetitionActivity::CountOf(LadderCompetitionActivity::LotteryItem); }

}  // namespace

TenLevelLotteryView::TenLevelLotteryView() : mActivity(GetActivity<LadderCompetitionActivity>()) {}

void TenLevelLotteryView::Open() { UIManager::CreateActionBarView<TenLevelLotteryView>(); }

void TenLevelLotteryView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("ladder_lucky_reward"));
}

void TenLevelLotteryView::OnBind(Binder& node) {
    node("Pool/m_lblGold", mGold)("Pool/m_btnLottery", mDrawButton, &TenLevelLotteryView::OnDraw);
    node("mTableView", mRows);
}

void TenLevelLotteryView::OnInitializeComponent() {
    mActivity->LotteryChanged.Subscribe({this, &TenLevelLotteryView::RefreshView}).AddTo(Disposables());
    RefreshView();
    mActivity->SendLadderBonusViewCommand(/*lottery=*/false);
}

void TenLevelLotteryView::RefreshView() {
    mGold->SetText(Format("{0:N0}", mActivity->Bonus));
    mDrawButton->SetIconItemId(LadderCompetitionActivity::LotteryItem);
    mDrawButton->SetNumberText(std::to_string(TicketCount()));
    ShowRows<TenLevelLotteryViewCell>(mRows, mActivity->LotteryRanks);
}

void TenLevelLotteryView::OnDraw() {
    if (TicketCount() > 0) return mActivity->SendLadderBonusViewCommand(/*lottery=*/true);
    // "You have no ticket. Grades and boxes bring some." The page below leads to both.
    UIManager::CreateConfirmAlert(Lang::GetString("ladder_lottery_desc"), {this, [this] { Close(); }});
}

void TenLevelLotteryRewardView::Open(int32_t gold) {
    static constexpr struct {
        int32_t minGold;
        Color tone;
    } tiers[] = {{5000, {217 / 255.f, 167 / 255.f, 0, 1}},
                 {1000, {196 / 255.f, 0, 243 / 255.f, 1}},
                 {500, {0, 100 / 255.f, 245 / 255.f, 1}},
                 {100, {41 / 255.f, 103 / 255.f, 28 / 255.f, 1}},
                 {INT32_MIN, {124 / 255.f, 124 / 255.f, 124 / 255.f, 1}}};
    const Ref<ItemPresenterInfo> prize = RewardItemFactory::CreateRewardItem(EnumRewardType::R_GOLD, gold, "");
    const auto view = OpenAlert<TenLevelLotteryRewardView>();
    view->mTitleBackground->SetColor(
        std::ranges::find_if(tiers, [=](const auto& tier) { return gold >= tier.minGold; })->tone);
    view->mPrizeName->SetText(RewardSpec::WithCount(prize->Name(), gold));
    view->mPrize->SetRewards({prize}, /*side=*/128);
}

void TenLevelLotteryRewardView::OnBind(Binder& node) {
    node("", [this] { CloseAlert(); })("mLayerTitleBG", mTitleBackground)("mLayerTitleBG/mLblEquipName", mPrizeName);
    node("mNodeItem", mPrize);
}

}  // namespace Ladder
