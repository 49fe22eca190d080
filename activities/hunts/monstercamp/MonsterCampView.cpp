/*
 * Shows the camp as ten cells and turns taps into attacks. A tap goes through OnClickAttack to the
 * activity; the reply first updates the model and then reaches OnHit, which bursts a cell, and
 * when the last burst is over the boxes open. Changed refreshes costs and mode, whereas CampPlaced
 * rebuilds the cells. mAwaitsBoxes bridges the time between the shot that fells the camp and the
 * boxes. While the page is open it plays its own music, and it restores the scene's when it goes.
 */
#include "activities/hunts/monstercamp/MonsterCampView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/PlayShot.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/monstercamp/MonsterCampActivity.h"
#include "activities/hunts/monstercamp/MonsterCampChooseBox.h"
#include "app/audio/AudioSystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/resources/ResourceModel.h"
#include "engine/anim/Tween.h"
#include "engine/core/Random.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "scene/core/SceneContext.h"
#include "towerdefence/game/assets/AudioManager.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace MonsterCamp {

namespace {

// Without a name, the music stops.
void PlayMusic(const char* name) {
    // Does nothing if there is no audio system.
    const Ptr<AudioSystem> audio = Systems().Audio();
    if (!audio) return;
    if (name)
        audio->PlayBgm(name);
    else
        audio->StopBgm();
}

// A tower battle has no name here: its music belongs to another manager, so the page's own just
// has to stop.
const char* MusicOf(SceneType scene) {
    switch (scene) {
        case SceneType::Home: return "m_city";
        case SceneType::TDBattle: return nullptr;
        default: return "m_field";
    }
}

}  // namespace

MonsterCampView::MonsterCampView() : mActivity(GetActivity<MonsterCampActivity>()) {}

// Cells, pictures and effects are bound with the same numbers, so one index addresses all three.
// Both mode buttons lead to OnClickMode, which decides between selling and switching.
void MonsterCampView::OnBind(Binder& node) {
    node("mNodeTime", mTime);
    const std::string cell = "Field/m_layerTarget/m_nodeCell{0}";
    node(cell, mCells, MonsterCampModel::Cells)(cell + "/m_sprCell", mCellPictures, MonsterCampModel::Cells);
    node(cell + "/m_nodeAni", mCellEffects, MonsterCampModel::Cells);
    node("Field/m_nodeSoldier", mSoldier)("Field/m_nodeSoldier/m_sprFire", mFire);
    node("Field/mtouchDesc", mTouchHint)("Field/mNodeClickBG", &MonsterCampView::OnClickAttack);
    node("Field/m_btnRewards", &MonsterCampView::OnClickReward);
    node("m_layerTime", mFreeAttackPart)("m_layerTime/m_lblTime", mFreeAttackTimeLeft)("m_freeToast", mFreeToast);
    node("CCNode/m_lblCost", mCost)("CCNode/mNodeClickGetMore", [] { MonsterCampActivity::RefillBullets(); });
    node("mBtn", mAdvancedModeButton, &MonsterCampView::OnClickMode);
    node("mBtnButtom", mModeButton, &MonsterCampView::OnClickMode);
}

// Places are recorded before anything moves, and the subscriptions stand before SendGetData so
// that its reply finds its listeners. Until that reply, the cells are hidden.
void MonsterCampView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mSoldierPlace = mSoldier->AnchoredPosition();
    mFire->SetActive(false);
    for (const Ref<Node>& cell : mCells) {
        // Drift moves the cells away from here, and ShowCells puts them back.
        mCellPlaces.push_back(cell->AnchoredPosition());
        cell->SetActive(false);
    }
    mFreeAttackTimeLeft->Pattern = Lang::GetString("next_free_attack_countdown_text");
    mActivity->Changed.Subscribe({this, &MonsterCampView::RefreshView}).AddTo(Disposables());
    // If he left earlier without picking a box, the first reply describes a fallen camp, and the
    // boxes open right away.
    const auto onCamp = [this] {
        ShowCells();
        ShowChooseBoxView();
    };
    mActivity->CampPlaced.Subscribe({this, onCamp}).AddTo(Disposables());
    // The count is stored even when it falls, because OnClickAttack compares it with the cost and
    // RefreshView prints it.
    const auto onBullets = [this](int64_t count) {
        const bool isMore = count > mBullets;
        mBullets = count;
        if (isMore) RefreshView();  // fewer come with an attack's reply, which refreshes it anyway
    };
    Resources().BulletCount.Subscribe({this, onBullets}).AddTo(Disposables());
    const IAPDataProvider& catalogue = Systems().IAP()->DataProvider;
    catalogue.OnDataChanagedListener.Subscribe({this, &MonsterCampView::RefreshView}).AddTo(Disposables());
    // Each day its free attacks begin anew.
    AskEachDay(*mActivity, {mActivity, &MonsterCampActivity::SendGetData}).AddTo(Disposables());
    mActivity->SendGetData();
    PlayMusic("event_bat");
    // The tower battle's music has its own manager and would otherwise be heard along with the
    // page's. OnDestroy lifts the pause.
    TD::AudioManager::GetInstance().SetMusicPaused(true);
}

// Reads the current scene rather than the one in which the page was opened, so the music fits
// where he is now.
void MonsterCampView::OnDestroy() {
    PlayMusic(MusicOf(Scenes().CurrentSceneType()));
    // If a tower battle is going on, its music continues.
    TD::AudioManager::GetInstance().SetMusicPaused(false);
    UIItem::OnDestroy();
}

// ---- what an attack costs, and the mode ----

void MonsterCampView::RefreshView() {
    // Before the first reply there is nothing true to show. Afterwards either the free attacks or
    // the price in bullets is displayed, for example "410/10".
    const MonsterCampModel& model = mActivity->Model;
    if (!model.IsTold()) return;
    mFreeToast->SetActive(model.Free);
    if (model.Free) {
        mFreeAttackPart->SetActive(false);
        // A countdown that ran on would be counting towards an attack that he already has.
        mFreeAttackTimeLeft->Stop();
        mCost->SetText(Lang::GetString("free_times", model.CurFreeTimes));
        mFreeToast->SetText(Lang::GetString("free_times_everyday", model.MaxFreeTimes));
    } else {
        mCost->SetText(Format("{0}/{1}", mBullets, model.BulletsToAttack()));
        // A free attack that would come only after the event's end isn't announced.
        const bool comesInTime = ComesBeforeEnd(model.NextFreeTime, mActivity->Info.EndTime);
        mFreeAttackPart->SetActive(comesInTime);
        if (comesInTime) mFreeAttackTimeLeft->Until(model.NextFreeTime);
    }
    RefreshMode();
}

void MonsterCampView::RefreshMode() {
    const MonsterCampModel& model = mActivity->Model;
    // Live servers may send the advanced mode without AdActive: then there is nothing to buy either.
    const bool isForSale = !model.AdActive && model.Mode == EnumMonsterCampMode::Normal;
    // The pack may be missing as long as the catalogue hasn't arrived; the button then has no
    // price. A change of the catalogue calls RefreshView, which fills it in.
    const Ref<GoldExchangeItem> pack =
        isForSale ? Systems().IAP()->DataProvider.GetGoldExchangeItem(MonsterCampActivity::IAP_ITEM_ID) : nullptr;
    mAdvancedModeButton->SetActive(isForSale);
    mAdvancedModeButton->SetIconSprite(nullptr);
    mAdvancedModeButton->SetNumberText(pack ? pack->DisplayDollarDiscount() : "");
    mModeButton->SetActive(!isForSale);
    mModeButton->SetButtonText(
        Lang::GetString(model.Mode == EnumMonsterCampMode::Normal ? "change_anvanced_mode" : "change_normal_mode"));
}

// With the mode unlocked, he is asked to confirm, and the reply to the switch rebuilds the cells
// through CampPlaced. Otherwise the pack is offered.
void MonsterCampView::OnClickMode() {
    if (!mActivity->Model.IsTold()) return;
    if (mActivity->Model.AdActive)
        return void(UIManager::CreateConfirmAlert(Lang::GetString("monstercamp_switchmode_tips"),
                                                  {mActivity, &MonsterCampActivity::SendSwitchModel}));
    IAPSystem& shop = *Systems().IAP();
    shop.ShowPackageListView(shop.DataProvider.GetGoldExchangeItem(MonsterCampActivity::IAP_ITEM_ID),
                             /*closeAfterPurchase=*/true);
}

void MonsterCampView::OnClickReward() {
    // Lists what his attacks have won since this page was opened, as mRewards begins empty with
    // each view and OnHit only adds to it.
    ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "", EnumActivityRewardViewSize::Small, mRewards);
}

// ---- the camp ----

void MonsterCampView::ShowCells() {
    // The cells with the lowest indices remain, so the camp empties from the last cell down to the
    // first.
    const size_t cellsLeft = static_cast<size_t>(mActivity->Model.CellsLeft());
    // A burst that is still running must not open the boxes for a camp that has been replaced.
    mAwaitsBoxes = false;
    for (size_t i = 0; i < mCells.size(); ++i) {
        // Stops the swaying and fading left from before, which would otherwise compete with the
        // values set below. A reward card that is still attached goes as well.
        Tween::KillAll(mCells[i]);
        Tween::KillAll(mCellPictures[i]);
        RemoveSubitemsFromNode(mCells[i]);
        mCells[i]->SetActive(i < cellsLeft);
        if (i >= cellsLeft) continue;
        mCellPictures[i]->SetSprite(SpriteCollectionManager::GetSprite("monster_cell_view"));
        // A burst leaves the picture at alpha 0 and with another sprite, so both are reset before
        // the cell is used again.
        ImageExtension::SetAlpha(mCellPictures[i], 1);
        mCellEffects[i]->SetActive(true);
        Drift(mCells[i], mCellPlaces[i]);
    }
}

// Makes the cell sway a little after a while.
void MonsterCampView::Drift(Ptr<Node> cell, Vector2 place) {
    constexpr float maxRestSeconds = 20;
    constexpr int times = 5;
    const Vector2 offset{5, 5};
    // Starts from the recorded place, so offsets don't add up over several camps. A cell at (100,
    // 50) moves to (105, 55) and (95, 45) five times, which takes ten seconds, and rests at the
    // latter.
    cell->SetAnchoredPosition(place);
    const Ref<TweenSequence> sequence = Tween::Sequence();
    // A different rest for each cell keeps them from swaying in step.
    sequence->AppendInterval(Random::Range(1.f, maxRestSeconds));
    for (int i = 0; i < times; ++i)
        sequence->Append(Tween::MoveAnchored(cell, place + offset, 1))
            ->Append(Tween::MoveAnchored(cell, place - offset, 1));
}

void MonsterCampView::OnClickAttack() {
    const MonsterCampModel& model = mActivity->Model;
    // Between the last hit and the boxes, taps are ignored; they would open the boxes before the
    // burst has been seen.
    if (mAwaitsBoxes || !model.IsTold()) return;
    mTouchHint->SetActive(false);
    // A camp that has fallen takes no more attacks: the tap leads back to the boxes.
    if (ShowChooseBoxView()) return;
    // The bullets matter only if the attack isn't free. If they don't suffice, he is told the
    // price and led to a refill, and no request is sent.
    if (!model.Free && mBullets < model.BulletsToAttack()) {
        ToastOf("monstercamp_no_bullets", model.BulletsToAttack());  // "An attack takes {0} {0:bullet|bullets}."
        return MonsterCampActivity::RefillBullets();
    }
    // A tap during a pending request is dropped, not queued, so OnHit always sees the model of its
    // own attack.
    if (mActivity->RequestsUnderWay.Value() == 0) mActivity->SendAttack({this, &MonsterCampView::OnHit});
}

void MonsterCampView::OnHit(const ItemPresenterInfoList& rewards) {
    const MonsterCampModel& model = mActivity->Model;
    // Has to come before Burst, which takes the last entry for the card in the cell.
    mRewards.insert(mRewards.end(), rewards.begin(), rewards.end());
    // Raised here and acted upon in OnBurst. The model already includes this attack.
    mAwaitsBoxes = model.HasFallen();
    // The cell after those that are left bursts. If one attack destroys several, the others just vanish.
    const size_t left = static_cast<size_t>(model.CellsLeft());
    // With 3 attacks in all, the first leaves 7 cells: 8 and 9 vanish and 7 bursts. With 20, the
    // first still leaves 10, which is no valid index, so nothing bursts. The last attack leaves 0,
    // and the burst of cell 0 then leads to the boxes.
    for (size_t i = left + 1; i < mCells.size(); ++i) mCells[i]->SetActive(false);
    if (left < mCells.size()) Burst(left);
    PlayShot(mSoldier, mSoldierPlace, mFire);
}

// The cell's picture fades, and then its reward is seen for a moment.
void MonsterCampView::Burst(size_t index) {
    // The fade and the reward's moment add up to 1.1 seconds before OnBurst clears the cell.
    constexpr double fadeSeconds = 0.6, secondsShown = 0.5;
    const Ref<Node> cell = mCells[index];
    const Ref<AdvancedImage> picture = mCellPictures[index];
    // Ends the swaying, so that the cell bursts where it is.
    Tween::KillAll(cell);
    picture->SetSprite(SpriteCollectionManager::GetSprite("monster_explore"));
    mCellEffects[index]->SetActive(false);
    const auto setAlpha = [picture = picture.Raw()](float alpha) { ImageExtension::SetAlpha(picture, alpha); };
    // The card is made now and only shown later. If another hit adds rewards during the fade, this
    // cell still shows its own.
    const auto showReward = [card = AddHiddenReward(cell)] {
        if (card) card->Show();
    };
    Tween::Sequence()
        ->Append(Tween::Value<float>(picture, 1, 0, fadeSeconds, {picture, setAlpha}))
        ->AppendCallback({this, showReward})
        ->AppendInterval(secondsShown)
        ->AppendCallback({this, [this, cell] { OnBurst(cell); }});
}

// None if he has won nothing so far.
Ref<ItemCardWithNumber> MonsterCampView::AddHiddenReward(const Ref<Node>& cell) {
    // Takes the latest reward; if an attack won several, one card stands for them all, and the
    // full list is behind the rewards button.
    constexpr float cardSide = 80;
    if (mRewards.empty()) return nullptr;
    const Ref<ItemCardWithNumber> card = AddSubitemToNode<ItemCardWithNumber>(cell);
    card->SetContext(mRewards.back());
    card->SetContextScaleSize({cardSide, cardSide});
    card->Hide();
    return card;
}

// Clears the cell in any case, but goes on to the boxes only after the hit that felled the camp.
// Lowering the flag first also lets OnClickAttack accept taps again.
void MonsterCampView::OnBurst(const Ref<Node>& cell) {
    RemoveSubitemsFromNode(cell);
    cell->SetActive(false);
    if (!mAwaitsBoxes) return;
    mAwaitsBoxes = false;
    ShowChooseBoxView();
}

// Tells whether the camp has fallen, not whether an alert was opened: it is also true if the boxes
// are already on top, and then no second alert is made. A click beside the boxes doesn't close
// them.
bool MonsterCampView::ShowChooseBoxView() {
    if (!mActivity->Model.HasFallen()) return false;
    if (!TopAlert<MonsterCampChooseBox>()) OpenAlert<MonsterCampChooseBox>()->Alert()->SetClickBGClose(false);
    return true;
}

}  // namespace MonsterCamp
