/*
 * Shows the gold in the lucky draw's pool, the biggest winners and the tickets left, and draws for
 * one ticket. Looking and drawing are the same command with a different flag, and LotteryChanged
 * refills the page after it. A second, small alert shows the gold won, on a colour that depends on
 * the amount.
 */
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

// One row of the winners' table, bound anew with a winner and his index in the list.
class TenLevelLotteryViewCell : public UIItem {
public:
    void Binding(const Ref<TenLevelLotteryRankModel>& winner, int32_t index) {
        const std::string name = WorldMapSpec::GetFormattedPlayerNameFlat(winner->AllianceAbbr, winner->Name);
        // Rows count from 0 and ranks from 1, so the first row is rank 1.
        mRank->SetText(Lang::GetString(105828, index + 1));  // "Rank {0}"
        mName->SetText(Format("K{0} {1}", winner->Server, AsTyped(name)));
        mGold->SetText(Format("{0:N0}", winner->Gold));
    }

private:
    void OnBind(Binder& node) override { node("m_lblRank", mRank)("m_lblName", mName)("m_lblGold", mGold); }

    Ref<StyledText> mRank, mName, mGold;
};

int32_t TicketCount() { return LadderCompetitionActivity::CountOf(LadderCompetitionActivity::LotteryItem); }

// Limits belong to the higher step: 5000 gets the first colour, 4999 the second, 100 the fourth
// and 40 the last.
uint32_t ColorOfPrize(int32_t gold) {
    if (gold >= 5000) return 0xd9a700ff;
    if (gold >= 1000) return 0xc400f3ff;
    if (gold >= 500) return 0x0064f5ff;
    return gold >= 100 ? 0x29671cff : 0x7c7c7cff;
}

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
    // Fills the page with what the activity already knows, so it isn't blank until the answer to
    // the request below.
    RefreshView();
    mActivity->SendLadderBonusViewCommand(/*lottery=*/false);
}

void TenLevelLotteryView::RefreshView() {
    mGold->SetText(Format("{0:N0}", mActivity->Bonus));
    mDrawButton->SetIconItemId(LadderCompetitionActivity::LotteryItem);
    // The number is read at each refresh and not followed in between, so a draw shows here once
    // LotteryChanged comes.
    mDrawButton->SetNumberText(std::to_string(TicketCount()));
    ShowRows<TenLevelLotteryViewCell>(mRows, mActivity->LotteryRanks);
}

void TenLevelLotteryView::OnDraw() {
    // The tickets are counted again at the tap and not taken from the button's number, which may
    // be older.
    if (TicketCount() > 0) return mActivity->SendLadderBonusViewCommand(/*lottery=*/true);
    // "You have no ticket." The ladder below brings some.
    UIManager::CreateConfirmAlert(Lang::GetString("ladder_lottery_desc"), {this, [this] { Close(); }},
                                  Lang::GetString("sc_unlock_text7"));  // "Confirm"
}

// Takes the amount alone and builds the item from it, so card, name and colour agree.
void TenLevelLotteryRewardView::Open(int32_t gold) {
    const Ref<ItemPresenterInfo> prize = RewardItemFactory::CreateRewardItem(EnumRewardType::R_GOLD, gold, "");
    const auto view = OpenAlert<TenLevelLotteryRewardView>();
    // The nodes are used right after OpenAlert, so OnBind must have run by the time it returns.
    view->mTitleBackground->SetColor(Color::FromHex(ColorOfPrize(gold)));
    view->mPrizeName->SetText(RewardSpec::WithCount(prize->Name(), gold));
    view->mPrize->SetRewards({prize}, /*side=*/128);
}

void TenLevelLotteryRewardView::OnBind(Binder& node) {
    node("", [this] { CloseAlert(); })("mLayerTitleBG", mTitleBackground)("mLayerTitleBG/mLblEquipName", mPrizeName);
    node("mNodeItem", mPrize);
}

}  // namespace Ladder
