/*
 * Shows a field monster and lets the player attack it by march or by air strike, both at the
 * stamina cost worked out once in ShowFieldMonster. That method stores the monster and its config
 * row first, since the other Show methods read them. What the tables and the player's own data
 * tell is shown at once; the drops and the zodiac buff come with the server's reply. While the
 * pop-up is open it watches the monster's health and closes when that is gone.
 */
#include "worldmap/popups/BigMapMonsterView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/combat/MonsterTables.h"
#include "config/general/PresentationTables.h"
#include "config/types/GuideTarget.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectSpec.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/display/ModelImage.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/marches/WorldMapConfigStaminaSpec.h"
#include "worldmap/marches/control/WorldMapAirAttackController.h"
#include "worldmap/popups/TileDetailViewHelper.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"

namespace {

constexpr int32_t festiveMonster = 7;  // a type that is shown as the second, and struck with firecrackers

struct MonsterBuff {
    std::string Icon, Name, Desc;
};

// Holds language keys, not texts, so that the tables can be constexpr; ShowBuffs looks the texts
// up when it needs them. The icon is used as it stands.
struct MonsterBuffKeys {
    int32_t id;
    const char *icon, *name, *desc;
};
// "Resists vehicles", "Takes {0}% less damage from vehicles."
constexpr MonsterBuffKeys monsterArmyBuffs[] = {{1, "ab_buff_2", "160802", "164205"},
                                                {2, "ab_buff_4", "160806", "164206"},
                                                {3, "ab_buff_5", "160808", "164207"},
                                                {4, "ab_buff_3", "160804", "164208"}};
// "Vehicles only", "Only vehicles can attack it."
constexpr MonsterBuffKeys monsterArmyLimits[] = {{1, "monster_army_limit_1", "killnian_20", "killnian_21"},
                                                 {3, "monster_army_limit_3", "killnian_24", "killnian_25"},
                                                 {5, "monster_army_limit_5", "killnian_22", "killnian_23"},
                                                 {8, "monster_army_limit_8", "killnian_26", "killnian_27"}};

class MonsterBuffTipsAlert : public UIAlertBody {
public:
    void ShowBuff(const MonsterBuff& buff) {
        mTitle->SetText(buff.Name);
        mIconImage->SetHotImageId(buff.Icon);
        mDescriptionText->SetText(buff.Desc);
    }

private:
    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitle);
        node("Content/IconImage", mIconImage);
        node("Content/DesText", mDescriptionText);
    }

    Ref<StyledText> mTitle, mDescriptionText;
    Ref<UIHotImage> mIconImage;
};

class BigMapMonsterViewBuffItem : public UIItem {
public:
    void Binding(const MonsterBuff& buff) {
        // A copy is kept for the click, which comes long after the list built in ShowBuffs is
        // gone.
        mBuff = buff;
        mIcon->SetHotImageId(buff.Icon);
    }

private:
    void OnBind(Binder& node) override {
        node("Icon", mIcon, [this] { OpenAlert<MonsterBuffTipsAlert>()->ShowBuff(mBuff); });
    }

    MonsterBuff mBuff;
    Ref<UIHotImage> mIcon;
};

bool IsAirStrikeFree(const Field_Monster_FancyConfigLine& monster) {
    // One privilege with a value of 1 or more is enough. A festive monster has an empty list, so
    // its strike is never free.
    return std::ranges::any_of(BigMapMonsterView::FreeStrikePrivileges(monster), [](AttributeType privilege) {
        return Systems().BuffComputation()->GetAttributeValue(privilege, 0.0) >= 1;
    });
}

// The first that the player has.
Ptr<ItemInfo> OwnedAirStrikeItem(const Field_Monster_FancyConfigLine& monster) {
    // The list runs from the monster's own level upward, so a stronger item is picked only when
    // the fitting ones have run out. An item that is missing or has a count of zero is passed
    // over.
    for (const int32_t id : BigMapMonsterView::AirStrikeItems(monster))
        if (const Ptr<ItemInfo> item = Bag().EnsureGetItemById(id); item && item->Count.Value() > 0) return item;
    return nullptr;
}

}  // namespace

std::span<const int32_t> BigMapMonsterView::AirStrikeItems(const Field_Monster_FancyConfigLine& monster) {
    // Static, because the returned span points into these arrays. Both must keep the same length,
    // or the choice between them below won't compile.
    static constexpr std::array usual{210467, 210165, 210166, 210167, 210450},
        festive{213273, 213273, 213274, 213275, 213276};  // the first is for two levels
    const std::span<const int32_t> items = monster.Type == festiveMonster ? festive : usual;
    // Drops the items that are too weak. Level 1 or less keeps all five; level 3 skips two and
    // starts at 210166; from level 6 on the offset stops at 5 and the span is empty, so no item
    // fits.
    return items.subspan(std::min<size_t>(std::max(monster.Level, 1) - 1, items.size()));
}

std::span<const AttributeType> BigMapMonsterView::FreeStrikePrivileges(const Field_Monster_FancyConfigLine& monster) {
    using enum AttributeType;
    // Free strikes for monsters up to the levels 2, 3 and 4.
    static constexpr std::array privileges{LIGHTING_STRIKE_FREE_1, LIGHTING_STRIKE_FREE_2, LIGHTING_STRIKE_FREE_3};
    if (monster.Type == festiveMonster) return {};
    // Level 2 or less keeps all three privileges, level 3 the last two, level 4 the last one. From
    // level 5 on the offset is 3 and nothing is left.
    return std::span<const AttributeType>(privileges).subspan(std::clamp(monster.Level - 2, 0, 3));
}

void BigMapMonsterView::Open(const Ref<FieldMonsterTileModel>& model) {
    // A monster without a config row opens no pop-up at all.
    if (const auto row = Field_Monster_FancyConfig::GetDataById(model->MonsterId))
        ShowBigMapView<BigMapMonsterView>()->ShowFieldMonster(model, *row);
}

void BigMapMonsterView::OnBind(Binder& node) {
    MonsterTileView::OnBind(node);
    node("Monster/MonsterTypeRoot/MonsterTypeImage", mTypeImage);
    node("Monster/MonsterTypeRoot/MonsterTypeName", mTypeText);
    node("BuffNode", mBuffIcons);
    // Unlike a strike, a march has its stamina checked later, when the troops are sent.
    node("Attacks/March/LeftButton", mMarchButton, [this] { TileDetailViewHelper::ShowMarchView(*this); });
    node("Attacks/March/AppendText", mAttacksInARowText);
    node("Attacks/RightButton", mAirStrikeButton, &BigMapMonsterView::OnClickAirStrike);
}

void BigMapMonsterView::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mMarchButton->StyleButton(), {Idientify_Index_Enum::Bigmapmonsterview_7230700});
}

void BigMapMonsterView::ShowFieldMonster(const Ref<FieldMonsterTileModel>& monster,
                                         const Field_Monster_FancyConfigLine& row) {
    mMonster = monster;
    // Only the address is kept, so the config row must outlive the pop-up.
    mRow = &row;
    const std::string name = Lang::GetString(std::string(row.Name));
    ShowMonster(monster, Format("{0} Lv.{1}", name, row.Level), name, row.Level);
    ShowModel(WorldMapRenderCacheManager::GetFieldMonsterBodyRenderAssetInfo(row.Id));

    // Must come before the buttons and ShowAttacksInARow, which use the number.
    mNeededStamina = WorldMapConfigStaminaSpec::CalcUseStaminaForTileMarch(World(), monster, {});
    const auto showStaminaOn = [this](IconNumberButton& button) {
        button.SetSpriteName("tile_stamina");
        button.SetNumberText(std::to_string(mNeededStamina));
        // On another battlefield the buttons still show the cost but can't be pressed.
        button.SetInteractable(IsLookAtCurrentBattleField());
    };
    showStaminaOn(*mMarchButton);
    showStaminaOn(*mAirStrikeButton);
    ShowAttacksInARow();
    ShowType();
    // The zodiac isn't known before the reply. This first call shows what the config tells, and
    // the call in the reply builds the whole list anew with the zodiac added.
    ShowBuffs(/*zodiac=*/nullptr);
    ShowAirStrike();
    PlaySound(row.Sound);

    SetWaitingVisible(true);
    RequestDetail<FieldMonsterDetailModel>([this](const Ref<FieldMonsterDetailModel>& detail) {
        constexpr size_t dropCards = 3;
        ShowDrops(MonsterDrop::Parse(detail->RewardInfo), dropCards);
        ShowBuffs(detail->zodiac);
    });
    const auto closeWhenDead = [this](int32_t hp) {
        if (hp < 1) CloseAlert();
    };
    // The subscription goes to the view's disposables, so that it ends with the view and isn't
    // called on a dead one.
    monster->CurrentHp.Subscribe({this, closeWhenDead}).AddTo(Disposables());
}

// Several attacks in a row, if he has stamina to spare after them. Nothing in our tables gives more than one.
void BigMapMonsterView::ShowAttacksInARow() {
    const int32_t attacks = World().DataController().GetMonsterCrusadeAppend(mRow->Id);
    // The player must have more than the whole cost: 3 attacks at 10 stamina show "X3" with 31
    // stamina, but not with 30. The product is taken in 64 bits so that it can't overflow.
    mAttacksInARowText->SetActive(attacks > 1 && int64_t{attacks} * mNeededStamina < PlayerStamina().Value());
    mAttacksInARowText->SetText(Format("X{0}", attacks));
}

std::string BigMapMonsterView::TypeKeyOf(const Field_Monster_FancyConfigLine& row) {
    // One key serves both the text and the sprite. Type 7 gives "monster_type_2", type 3 gives
    // "monster_type_3".
    return Format("monster_type_{0}", row.Type == festiveMonster ? 2 : row.Type);
}

void BigMapMonsterView::ShowType() {
    const std::string key = TypeKeyOf(*mRow);
    mTypeText->SetText(Lang::GetString(key));
    mTypeImage->SetSprite(SpriteCollectionManager::GetSprite(key));
}

void BigMapMonsterView::ShowBuffs(Ptr<Zodiac> zodiac) {
    constexpr int32_t buffPercent = 50;  // no table holds it; no monster of ours has an Armybuff yet
    std::vector<MonsterBuff> buffs;
    // An id that isn't in the table adds nothing, so a monster without a buff needs no test of its
    // own. The percentage fills the {0} of the description: Armybuff 1 reads "Takes 50% less
    // damage from vehicles."
    const auto add = [&](std::span<const MonsterBuffKeys> table, int32_t id) {
        if (const auto keys = std::ranges::find(table, id, &MonsterBuffKeys::id); keys != table.end())
            buffs.push_back({keys->icon, Lang::GetString(keys->name), Lang::GetString(keys->desc, buffPercent)});
    };
    add(monsterArmyBuffs, mRow->Armybuff);
    // A monster may be limited to several army types; each one found in the table gets its own
    // icon.
    for (ArmyType type : mMonster->GetConfigLimitArmyTypes()) add(monsterArmyLimits, static_cast<int32_t>(type));
    if (zodiac) {
        buffs.push_back({zodiac->Icon, Lang::GetString(zodiac->Name),
                         Lang::GetString(zodiac->Des, GameEffectSpec::EffectName(GameEffect{zodiac->EffectId}))});
    }
    mBuffIcons->SetActive(!buffs.empty());
    ShowItems<BigMapMonsterViewBuffItem>(mBuffIcons, buffs);
}

void BigMapMonsterView::ShowAirStrike() {
    const bool isFestive = mRow->Type == festiveMonster, isFree = IsAirStrikeFree(*mRow);
    // A free strike looks for no item, so the id stays empty and nothing from the bag is named in
    // the command.
    const Ptr<ItemInfo> item = isFree ? nullptr : OwnedAirStrikeItem(*mRow);
    if (item) mAirStrikeItemUuid = item->UUID;
    mAirStrikeButton->SetSpriteName2(isFestive ? "icon_bianpao" : "tile_air_attack");
    mAirStrikeButton->SetNumberText2(item ? std::to_string(item->Count.Value()) : Lang::GetString(Lang::Free));
    // With neither a privilege nor an item the button is hidden. That matters: the id is empty
    // then too, and a click would ask for a free strike. The "Free" text set above isn't seen in
    // that case.
    mAirStrikeButton->SetActive(isFree || item);
}

void BigMapMonsterView::OnClickAirStrike() {
    // Without enough stamina no command is sent and the pop-up stays open.
    if (!CheckStamina(mNeededStamina)) return;
    World().AirAttackController().SendAirAttackCommand(mMonster->LocationId, mAirStrikeItemUuid, mNeededStamina);
    CloseAlert();
}
