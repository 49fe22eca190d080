/*
 * Fills the level on the boss's plate and runs its pop-up. The configuration row gives the name,
 * level and usual drops at once; the detail then decides between two buttons, attack while
 * attempts are left and buy when there are none. Both click handlers do nothing until that detail
 * has come. A purchase's reply is parsed into the same detail, so the buttons are refreshed before
 * the march view opens.
 */
#include "worldmap/seasonal/ChristmasBossTile.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/hunts/christmasboss/ChristmasPveActivity.h"
#include "config/combat/MonsterTables.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/popups/TileDetailViewHelper.h"

namespace {
constexpr size_t christmasDropCards = 5;
}

// The result is never an empty optional: an id without a row gives level 0.
std::optional<int32_t> BigMapChristmasPveHud::LevelOf(int32_t monsterId) const {
    const auto row = Christmas_MonsterConfig::GetDataById(monsterId);
    return row ? row->Level : 0;
}

void BigMapChristmasPveTileView::Open(const Ref<ChristmasPveTileModel>& model) {
    ShowBigMapView<BigMapChristmasPveTileView>()->ShowChristmasBoss(model);
}

void BigMapChristmasPveTileView::OnBind(Binder& node) {
    MonsterTileView::OnBind(node);
    node("Actions/AttackButton", mAttackButton, &BigMapChristmasPveTileView::OnClickAttack);
    node("Actions/BuyButton", mBuyButton, &BigMapChristmasPveTileView::OnClickBuy);
    // This decides only whether the two can be pressed. Which of them is visible waits for the
    // detail, in ShowButtons.
    mAttackButton->SetInteractable(IsLookAtCurrentBattleField());
    mBuyButton->SetInteractable(IsLookAtCurrentBattleField());
    node("Actions/InfoButton", [] {
        UIManager::BackToUIMain();
        Systems().Activity()->ShowChristmasPveRankView();
    });
}

void BigMapChristmasPveTileView::ShowChristmasBoss(const Ref<ChristmasPveTileModel>& boss) {
    const auto row = Christmas_MonsterConfig::GetDataById(boss->MonsterId);
    ShowBoss(boss, row ? row->Name : 0, row ? row->Level : 0);
    std::vector<MonsterDrop> usual;
    if (row)
        for (const int32_t itemId : row->Reward) usual.push_back({itemId});
    // These stand in until the detail comes, and remain if its RewardStr is empty.
    ShowFirstDrops(usual, christmasDropCards);
    RequestDetail<ChristmasBossTileDetailModel>({this, &BigMapChristmasPveTileView::ShowDetail});
}

void BigMapChristmasPveTileView::ShowDetail(const Ref<ChristmasBossTileDetailModel>& detail) {
    mDetail = detail;
    ShowButtons();
    if (!detail->RewardStr.empty()) ShowFirstDrops(MonsterDrop::Parse(detail->RewardStr), christmasDropCards);
}

void BigMapChristmasPveTileView::ShowButtons() {
    const ChristmasBossTileDetailModel& detail = *mDetail;
    // Clt picks one button: with 2 of 3 left the attack button ends in (2/3), and with 0 the price
    // Cg is offered instead.
    mAttackButton->SetActive(detail.Clt > 0);
    mAttackButton->SetButtonText(Format("{0} ({1}/{2})", Lang::GetString(Lang::Attack), detail.Clt, detail.Cmt));
    mBuyButton->SetActive(detail.Clt < 1);
    mBuyButton->SetSpriteName("ui_gold");
    mBuyButton->SetNumberText(std::to_string(detail.Cg));
}

void BigMapChristmasPveTileView::OnClickAttack() {
    if (!mDetail) return;
    const auto march = [this] { TileDetailViewHelper::ShowMarchView(*this); };
    // With the event closed the march view can still open, but only after the player confirms.
    if (IsActivityOpen(EnumActivityEventType::kEventTypeChristmasPVE)) return march();
    UIManager::CreateConfirmAndCancelAlert(Lang::GetString("162844"), {this, march});  // "This boss's event..."
}

void BigMapChristmasPveTileView::OnClickBuy() {
    if (!mDetail) return;
    const auto buy = [this] {
        // Tested when the player confirms, not at the click, because the event may close while the
        // alert is up.
        if (IsActivityOpen(EnumActivityEventType::kEventTypeChristmasPVE))
            GetActivity<ChristmasPve::ChristmasPveActivity>()->SendBuyAttackCommand(
                {this, &BigMapChristmasPveTileView::OnAttackBought});
        else
            ToastOf("christmas_boss_no_event");
    };
    // "Buy one more attack for {0:N0} gold?"
    UIManager::CreateConfirmAlert(Lang::GetString("christmasBoss_attack1", mDetail->Cg), {this, buy});
}

void BigMapChristmasPveTileView::OnAttackBought(const SFSObject& reply) {
    // Written into the existing detail, which OnClickBuy has made sure is there.
    mDetail->ParseFrom(reply);
    ShowButtons();
    TileDetailViewHelper::ShowMarchView(*this);
}
