/*
 * Shows the pop-ups of giants, which take a rally, and of the world boss, which has a level limit
 * and an event. Both look up the monster's config row and hand its name and level to ShowBoss, or
 * zeros if there is no row. For a giant, the player's building level and the giants already beaten
 * decide beforehand which one button is offered. For the world boss the level is checked after the
 * press, so its attack button depends only on the battlefield being looked at.
 */
#include "worldmap/popups/BossTileViews.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/hunts/worldboss/WorldBossActivity.h"
#include "alliance/core/AllianceSystem.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "config/combat/MonsterTables.h"
#include "player/PlayerSystem.h"
#include "player/models/LordInfo.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/Goblins.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"
#include "worldmap/popups/TileDetailViewHelper.h"

namespace {

// Other monsters' sprites are named after the row's Monster value. A goblin's comes from its own
// table, with a common picture for ids that the table lacks.
std::string BustOf(const Largemoster_MapmailConfigLine& row) {
    if (!row.IsGoblin()) return Format("{0}_bust", row.Monster);
    const Goblin* goblin = GoblinOf(row.Id);
    return goblin ? goblin->Bust : "goblin_bust";
}

int32_t HighestBuildingLevel(EnumBuildingType type) { return City().GetMaxLvOfBuildByType(type); }

}  // namespace

// ---- a giant ----

void LargeMonsterTileView::Open(const Ref<LargeMonsterTileModel>& model) {
    ShowBigMapView<LargeMonsterTileView>()->ShowGiant(model);
}

void LargeMonsterTileView::OnBind(Binder& node) {
    MonsterTileView::OnBind(node);
    node("m_layerMonster2d", mBust);
    node("PowerText", mHintText);
    node("Actions/AttackButton", mAttackButton, &LargeMonsterTileView::OnClickAttack);
    node("Actions/FindButton", mFindButton, &LargeMonsterTileView::OnClickFind);
    node("Actions/GoUpdateButton", mGoUpgradeButton, &LargeMonsterTileView::OnClickGoUpgrade);
}

// Without a config row the pop-up still opens, but with an empty title and no bust, drops or
// action button.
void LargeMonsterTileView::ShowGiant(const Ref<LargeMonsterTileModel>& monster) {
    constexpr size_t dropPlaces = 4, placesBeforeButton = dropPlaces - 1;
    PlaySound("mob_miniboss");
    const auto row = Largemoster_MapmailConfig::GetDataById(monster->MonsterId);
    ShowBoss(monster, row ? row->Name : 0, row ? row->Level : 0);
    if (!row) return;
    mBust->SetSprite(SpriteCollectionManager::GetSprite(BustOf(*row)));
    const std::vector<MonsterDrop> usualDrops = MonsterDrop::Parse(row->Reward);
    // Drops stated by the tile itself win over the usual ones from the config. Usual drops get a
    // card each if they fit into the four places; otherwise the last place goes to the button. Six
    // drops give cards for 0 to 2 and a button that lists 3 to 5.
    if (!monster->RewardStr.empty())
        ShowDrops(MonsterDrop::Parse(monster->RewardStr), /*cards=*/0);  // only the button that lists them
    else if (usualDrops.size() <= dropPlaces)
        ShowDrops(usualDrops, dropPlaces);
    else
        ShowDrops(usualDrops, placesBeforeButton, /*firstListed=*/placesBeforeButton);
    ShowButton(*row);
}

// Offers one button and its hint, by the first rule that applies. The order matters: a player
// without the building is told to build it before any level is mentioned, and the giants already
// beaten count only once the building is high enough.
void LargeMonsterTileView::ShowButton(const Largemoster_MapmailConfigLine& row) {
    const auto offer = [this](const Ref<StyledButton>& button, const std::string& hint) {
        button->SetActive(true);
        mHintText->SetText(hint);
    };
    // From another battlefield the attack button is shown but can't be pressed, and none of the
    // player's own conditions are looked at.
    if (!IsLookAtCurrentBattleField()) {
        mAttackButton->SetInteractable(false);
        return offer(mAttackButton, "");
    }
    // Being without an alliance doesn't take the button away. It gets another text, and
    // OnClickAttack then leads to the alliance search instead of a rally.
    if (!World().DataRef().IsSelfInAlliance()) mAttackButton->SetButtonText(Lang::GetString("assemble_in_alliance"));
    const int32_t building = HighestBuildingLevel(EnumBuildingType::STABLE);  // the Embassy
    // The player may rally against giants up to one level above the highest unlocked. With level 3
    // unlocked, nextLevel is 4: a giant of level 4 can be attacked, while one of level 5 brings up
    // the find button. Goblins skip this rule.
    const int32_t nextLevel = Systems().Player()->LordInfo.UnlockLargeMonsterLevel + 1;
    if (building == 0)
        offer(mGoUpgradeButton, Lang::GetString("115127"));  // "Build an Embassy first: rallies need one."
    else if (building < row.Needlevel)
        offer(mGoUpgradeButton, Lang::GetString("assemble_need_level", row.Needlevel, row.Level,
                                                Lang::GetString(std::to_string(row.Name))));
    else if (!row.IsGoblin() && nextLevel < row.Level)
        offer(mFindButton, Lang::GetString("large_monster_tips_1", nextLevel));  // "Defeat a giant of level..."
    else  // "Rally with many troops. It costs {0} stamina."
        offer(mAttackButton,
              Lang::GetString(Format("large_monster_level_tips_{0}", row.Level),
                              WorldMapConfigStaminaSpec::CalcUseStaminaForTileMarch(World(), CurTileModel(), {})));
}

// Membership is asked for again at the press, so it counts as it is now and not as it was when the
// button got its text.
void LargeMonsterTileView::OnClickAttack() {
    if (World().DataRef().IsSelfInAlliance()) return TileDetailViewHelper::ShowMassMarchView(*this);
    CloseAlert();
    ToastOf("large_monster_should_have_alliance");
    Systems().Alliance()->ShowAllianceSearchView(EnumAllianceSearchType::enSearchJoin);
}

void LargeMonsterTileView::OnClickFind() {
    CloseAlert();
    WorldMapFindTargetJumper(EnumTileType::LargeMonster, FindLevelType::UnlockLargeMonsterLevelNext, {}).Goto();
}

void LargeMonsterTileView::OnClickGoUpgrade() {
    CloseAlert();
    HomeJumper().Goto();
}

// ---- the world boss ----

void BigMapWorldBossTileView::Open(const Ref<WorldBossTileModel>& model) {
    // Name and level are zero without a row, which ShowBoss turns into an empty title.
    const auto row = World_BossConfig::GetDataById(model->MonsterId);
    ShowBigMapView<BigMapWorldBossTileView>()->ShowBoss(model, row ? row->Name : 0, row ? row->Level : 0);
    PlaySound("mob_worldboss");
}

void BigMapWorldBossTileView::OnBind(Binder& node) {
    MonsterTileView::OnBind(node);
    node("mInfoBtn", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("world_boss_info_tip")); });
    Ref<StyledButton> attack;
    node("Actions/AttackButton", attack, &BigMapWorldBossTileView::OnClickAttack);
    // Set once while binding; the level and the event are left to OnClickAttack.
    attack->SetInteractable(IsLookAtCurrentBattleField());
    node("Actions/InfoButton", [] {
        UIManager::BackToUIMain();
        Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeWorldBoss);
    });
}

// The level limit comes first and holds with or without the event. Without it the limit is 5: a
// main building of level 4 gets the toast, and one of level 5 is asked to confirm before the march
// view opens. While the event runs, its own limit applies and the march view opens at once.
void BigMapWorldBossTileView::OnClickAttack() {
    constexpr int32_t usualLimit = 5;
    const Ptr<WorldBosses::WorldBossActivity> event = IsActivityOpen(EnumActivityEventType::kEventTypeWorldBoss)
                                                          ? GetActivity<WorldBosses::WorldBossActivity>()
                                                          : nullptr;
    const auto march = [this] { TileDetailViewHelper::ShowMarchView(*this); };
    const int32_t limit = event ? event->CommonModel.WorldBossLimitedLevel : usualLimit;
    if (HighestBuildingLevel(EnumBuildingType::MAIN) < limit)
        ToastOf("world_boss_lv_limit", limit);
    else if (event)
        march();
    else
        UIManager::CreateConfirmAndCancelAlert(Lang::GetString("162844"), {this, march});  // "This boss's event..."
}
