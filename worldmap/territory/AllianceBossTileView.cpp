/*
 * Fills and runs the pop-up in which a player inspects one part of the boss and starts an attack
 * on it. Control enters at Open, which passes the tile to ShowPart; that sets the texts and
 * pictures and subscribes to the part's health and to the player's remaining attacks. From then on
 * OnHpChanged and ShowAttackButton keep the view up to date. They share mBoss, which has to be set
 * before the subscriptions. A click on the attack button passes two checks of the buffs before the
 * march view opens.
 */
#include "worldmap/territory/AllianceBossTileView.h"

#include "alliance/core/AllianceCommon.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/effects/NeutralPicture.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/popups/TileDetailViewHelper.h"
#include "worldmap/tiles/huds/TileHuds.h"

namespace {

// The number of point pictures that OnBind looks up. A part with more points than this still shows
// its true numbers in mPointsText, but no further pictures.
constexpr int32_t maxHealthPoints = 27;

class AllianceBossTileViewBuffItem : public UIItem {
public:
    void Binding(const AllianceBossBuff& buff) {
        mBuff = buff;
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(std::string(buff.BuffConfig->Icon)));
        ImageExtension::SetGrayForUI(mIcon->GetNode(), buff.Locked);
        // A count of 0 or 1 isn't written on the icon.
        mCount->SetActive(buff.BuffCount > 1);
        mCount->SetText(Format("x{0}", buff.BuffCount));
    }

private:
    void OnBind(Binder& node) override {
        node("m_sprBuff", mIcon, &AllianceBossTileViewBuffItem::OnClickBuff);
        node("m_lblBuffCount", mCount);
    }
    void OnClickBuff() {
        const Alliance_Big_Boss_BuffConfigLine& row = *mBuff.BuffConfig;
        // A negative value is shown without its sign, as the text says what it does. The product
        // is widened to 64 bits before it is multiplied: a value of -20 held 5 times reads 100.
        UIManager::CreateSimpleCardAlert(Format("{0} X{1}", Lang::GetString(row.Name), mBuff.BuffCount),
                                         Lang::GetString(row.Desc, std::abs(int64_t{row.Value} * mBuff.BuffCount)),
                                         std::string(row.Icon));
    }

    // Kept from Binding, because a click comes later and needs the row and the count again.
    AllianceBossBuff mBuff;
    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mCount;
};

// Ordinary monsters, and the giant whose key ends in "_yellow", have no pictures of their own.
std::string PictureOf(const Alliance_Big_Boss_MonsterConfigLine& monster) {
    const std::string_view key = monster.Animationkey;
    const bool isOrdinaryMonster = key.find("WorldMapFieldMonsters_") != key.npos || key.find("_yellow") != key.npos;
    // For example, the key "bear" gives "entity_bear", while "bear_yellow" gives "guide_huimie".
    return isOrdinaryMonster ? "guide_huimie" : "entity_" + std::string(key);
}

}  // namespace

void AllianceBossTileView::Open(const Ref<AllianceBossTileModel>& boss) {
    // ShowPart and OnHpChanged dereference Monster() without a check, so a part without a monster
    // row must be stopped here.
    if (boss->Monster()) ShowBigMapView<AllianceBossTileView>()->ShowPart(boss);
}

void AllianceBossTileView::OnBind(Binder& node) {
    TileDetailView::OnBind(node);
    node("Monster/m_layerMonster2d", mPicture);
    node("PowerText", mTimeLeft);
    node("Monster/HelpShiftBtn", [] { GameHelpSpec::ShowSingleFAQByHelpLinkId(45225); });
    node("HpSlider", mShareBar);
    node("HpSlider/Text", mShareText);
    node("HpSlider2", mPointsBar);
    node("HpSlider2/Points/hpBloodSpr{0}", mPointImages, maxHealthPoints);
    node("HpSlider2/hpBloodLabel", mPointsText);
    node("m_nodeAllBuff", mBuffs);
    node("RewardRoot/RewardHorizontalLayout", mRewards);
    node("AttackButton", mAttackButton, &AllianceBossTileView::OnClickAttack);
    node("ForbidAttackTip", mForbidAttackTip);
}

void AllianceBossTileView::ShowPart(const Ref<AllianceBossTileModel>& boss) {
    const Alliance_Big_Boss_MonsterConfigLine& monster = *boss->Monster();
    const std::string name = Lang::GetString(monster.Name);
    const std::string title = Format("{0} {1} {2}", Lang::GetString("heroLevel_name"), monster.Level, name);
    // Set before the subscriptions below, since their handlers read it.
    mBoss = boss;
    AttachTo(boss, title);
    mTemplate->SetShareInfo(name, monster.Level);
    mTemplate->SetShareActive(IsLookAtCurrentBattleField());
    mTemplate->SetButtonClose(false);
    mTemplate->SetLineActive(false);
    mTemplate->SetFavoriteActive(false);

    const Ref<Sprite> picture = SpriteCollectionManager::GetSprite(PictureOf(monster));
    // If only a neutral picture was found, the one that mPicture holds already stays.
    if (!NeutralPicture::Is(picture)) mPicture->SetSprite(picture);
    mTimeLeft->Pattern = Lang::GetString("alliance_boss_disppear") + ": {0}";
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    mTimeLeft->UntilMs(boss->RefreshTimestampInMilliSec);
    mBuffs->SetActive(!boss->Buffs.empty());
    ShowItems<AllianceBossTileViewBuffItem>(mBuffs, boss->Buffs);
    ShowRewards(monster.Reward);
    // Both handlers point to this view, so their subscriptions are tied to its Disposables and end
    // with it.
    boss->CurrentHp.Subscribe({this, &AllianceBossTileView::OnHpChanged}).AddTo(Disposables());
    const auto onAttacks = [this](int32_t) { ShowAttackButton(); };  // he has new ones at midnight
    Me().AllianceBossFightLeftCount.Subscribe({this, onAttacks}).AddTo(Disposables());
    PlaySound(monster.Sound);
}

void AllianceBossTileView::ShowRewards(std::string_view rewards) {
    constexpr Vector2 cardSize{92, 92};
    // The row holds item ids parted by commas: "101,102" gives two cards with one item each. An id
    // for which no reward can be made is skipped.
    for (int32_t id : ParseNumbers(rewards, ',')) {
        const Ref<ItemPresenterInfo> reward = RewardItemFactory::CreateRewardItem(id, 1);
        if (!reward) continue;
        const Ref<ItemCardWithNumber> card = AddSubitemToNode<ItemCardWithNumber>(mRewards);
        card->SetContextScaleSize(cardSize);
        card->SetContext(reward);
    }
}

// Some bosses show their health as a share, some as points.
void AllianceBossTileView::OnHpChanged(int32_t health) {
    // The least share that is shown, so that a part with 0.00002 of its health reads 0.01 percent
    // and not 0.00.
    constexpr float minShare = 0.0001f;
    constexpr int32_t shownAsShare = 1;
    const bool isShare = mBoss->Monster()->Hptype == shownAsShare;
    mShareBar->SetActive(isShare);
    mPointsBar->SetActive(!isShare);
    const float share = std::max(HealthFraction(*mBoss), minShare);
    mShareBar->SetValue(share);
    mShareText->SetText(Format("{0:P2}", share));
    mPointsText->SetText(Format("{0:N0}/{1:N0}", health, mBoss->TotalHp));
    for (int32_t i = 0; i < std::ssize(mPointImages); ++i) {
        // With 20 points in total and 5 left, pictures 0 to 4 are lit, 5 to 19 are active but not
        // drawn, and the rest are switched off.
        mPointImages[i]->SetActive(i < mBoss->TotalHp);
        mPointImages[i]->SetEnabled(i < health);  // the others keep their places
    }
    // Whether the button can be pressed depends on the health, too.
    ShowAttackButton();
}

void AllianceBossTileView::ShowAttackButton() {
    const int32_t attacksLeft = Me().AllianceBossFightLeftCount.Value();
    mAttackButton->SetActive(mBoss->IsAlliance());
    mForbidAttackTip->SetActive(!mBoss->IsAlliance());
    mForbidAttackTip->SetText(Lang::GetString("allianceBoss_attack_desc"));
    mAttackButton->SetIconSprite(nullptr);
    mAttackButton->SetNumberText(Lang::GetString("remaining_attack_time", attacksLeft));
    mAttackButton->SetInteractable(attacksLeft > 0 && mBoss->CurrentHp.Value() > 0 && IsLookAtCurrentBattleField());
}

void AllianceBossTileView::OnClickAttack() {
    constexpr int32_t guardedBySmallOnes = 8, wholly = -100;  // the buff's id, and its value in percent
    const bool isGuarded = std::ranges::any_of(mBoss->Buffs, [](const AllianceBossBuff& buff) {
        // The value counts once for each time the buff is held: -25 held 4 times makes -100 and
        // stops the attack, while 3 times makes -75 and leads on to the next check.
        return buff.BuffConfig->Id == guardedBySmallOnes && buff.BuffConfig->Value * buff.BuffCount == wholly;
    });
    if (isGuarded) return ToastOf("attack_small_monster_first");
    // "Its shield holds while the other parts stand.", "Destroy the main part first, or wait until its..."
    if (mBoss->IsInProtect()) return ToastOf(mBoss->IsMain() ? "alliance_boss_14" : "alliance_boss_10");
    TileDetailViewHelper::ShowMarchView(*this);
}
