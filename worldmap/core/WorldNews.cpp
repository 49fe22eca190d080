#include "worldmap/core/WorldNews.h"

#include "app/localization/Lang.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "city/troops/TroopsSystem.h"
#include "config/combat/MonsterTables.h"
#include "engine/text/Format.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/views/promotion/HeroPromotionView.h"
#include "social/chat/ChatSystem.h"
#include "ui/core/UIManager.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapDataController.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {

std::string RalliedMonsterTitle(int32_t id) {
    // "a level {0} parcel goblin", "a level {0} giant"
    if (const auto row = Largemoster_MapmailConfig::GetDataById(id))
        return Lang::GetString(row->Monster == "christmas_goblin" ? "assemble_Lv2" : "assemble_Lv", row->Level);
    const auto boss = BossConfig::GetDataById(id);
    return Lang::GetString("assemble_Lv", boss ? boss->Level : 1);
}

std::string RallyTargetTitle(EnumTileType type, const SFSObject& push) {
    using enum EnumTileType;
    switch (type) {
        case City: return push.EnsureGetUtfString("on");
        case Throne: return Lang::GetString("110172");  // "Throne"
        case Trebuchet:
        case BIG_SMASH_BUNKER: return Lang::GetString("110081");  // "Turret"
        case AllianceArea: return Lang::GetString(Lang::FortressOf, "");
        case Tower: return Lang::GetString("115406", "");  // "Alliance Tower {0}"
        case WareHouse: return Lang::GetString("115364");  // "Alliance Warehouse"
        case LargeMonster: return RalliedMonsterTitle(push.EnsureGetInt("pointItem"));
        case AllianceWeapon: return Lang::GetString("alliance_science_super_weapon");
        case SmallThrone: return Lang::GetString(Format("small_throne_name_{0}", push.EnsureGetInt("index")));
        case ALLIANCE_ARENA_CENTER: return Lang::GetString("guildbattle_58");  // "Arena Centre"
        case ALLIANCE_ARENA_BASE: return Lang::GetString("guildbattle_59");    // "Arena Base"
        case BIG_SMASH_CENTER: return Lang::GetString("pve_event_30");         // "Centre"
        case BATTLE_LEAGUE_BUILD:
            return Format("{0} {1}", Lang::GetString("season_pvp_52"), push.EnsureGetInt("index"));  // "Bunker"
        case NEWYEAR_WISH_MONSTER: return Lang::GetString("new_year_wish_monster");
        case NATIONAL_WAR_FLAG: return Lang::GetString("strongest_country_58");       // "Flag"
        case NATIONAL_WAR_MAIN_FLAG: return Lang::GetString("strongest_country_59");  // "Main Flag"
        case NATIONAL_WAR_BUILD: return Lang::GetString("strongest_country_60");      // "Outpost"
        case AllianceCrossDefend: return Lang::GetString("165048");                   // "Alliance Bastion"
        case CrossDefend: return Lang::GetString("165049");                           // "Kingdom Bastion"
        case FOUR_KINGDOMS_STRONGHOLD_NEW: return Lang::GetString("highland_name");   // "Stronghold"
        case FOUR_KINGDOMS_MINE_NEW: return Lang::GetString("Qunxiongzhengba_12");    // "Mine"
        default: return "";
    }
}

// Callers add the find before this, as the alert can also close without a press on its button.
void TellOfFind(const std::string& text, Callback<> onConfirm = nullptr) {
    UIManager::CreateCustomConfirmAlert(text, std::move(onConfirm))->SetClickBGClose(false);
}

void TellOfFoundSoldiers(const SFSObject& soldier) {
    ArmyController& army = OwnTroops();
    const std::string armyId = soldier.EnsureGetUtfString("armyId");
    const Ptr<ArmyModel> kind = army.EnsureGetArmyModel(armyId);
    if (!kind) return;
    army.UpdateArmyCount(armyId, soldier.EnsureGetInt("free"));
    // "Your scouts have brought reinforcements: {0} x{1}"
    TellOfFind(Lang::GetString("tsbg_25", kind->GetName(), soldier.EnsureGetInt("add")));
}

void TellOfPromotedHero(const SFSObject& data, bool inStars) {
    const Ptr<HeroSystem> heroes = Systems().Hero();
    const Ref<HeroCardInfo> hero = heroes->HeroListManager.GetHeroByUUID(data.EnsureGetUtfString("uuid"));
    if (!hero) return;
    const auto measure = [&] { return inStars ? hero->Star() : hero->Level(); };
    const int32_t before = measure();
    heroes->HeroListManager.UpdateHeroInfo(data);
    const int32_t gain = measure() - before;
    const auto celebrate = [hero, inStars, gain] {
        HeroSystem& system = *Systems().Hero();
        const Ptr<HeroPromotionView> view =
            inStars ? system.ShowHeroPromotionStarView(*hero) : system.ShowHeroPromotionLevelView(*hero);
        if (view) inStars ? view->DoUpgradeStarAni() : view->DoUpgradeLevelAni(gain);
    };
    // "The journey has hardened {0}. Stars +{1}", "The journey has taught {0} a lot. Level +{1}"
    TellOfFind(Lang::GetString(inStars ? "tsbg_26" : "tsbg_27", hero->Name(), gain), {&*heroes, celebrate});
}

}  // namespace

void WorldNews::ReceivePushAllianceMassMarch(WorldMapSystem& world, const SFSObject& push) {
    const auto type = static_cast<EnumTileType>(push.EnsureGetInt("t"));
    const int64_t target = push.EnsureGetLong("pid");
    const bool isHisOwn = push.EnsureGetUtfString("uid") == world.DataRef().MyUid();
    if (type == EnumTileType::LargeMonster) {
        if (!push.ContainsKey("pointItem")) return;  // nothing names the monster; our game server always does
        // His message below takes it along. If he couldn't send one, it is out of date by the next rally.
        world.DataController().RallyTargetLocationId = isHisOwn ? target : -1;
    }

    const std::string starter = push.EnsureGetUtfString("n"), owner = push.EnsureGetUtfString("on");
    const std::string abbr = WorldMapSpec::GetFormattedPlayerNameFlat(push.EnsureGetUtfString("asn"), "");
    const std::string title = RallyTargetTitle(type, push);
    const bool isFriend = world.DataRef().IsFriend(push.EnsureGetUtfString("aid"));
    const bool namesOwner = !owner.empty() && type != EnumTileType::LargeMonster && type != EnumTileType::City;
    std::string forChat, forAll;
    const std::string by = AsTyped(starter), from = AsTyped(abbr), of = AsTyped(owner),
                      what = type == EnumTileType::City ? AsTyped(title) : title;
    if (type == EnumTileType::WEATHER_RAINDROP) {
        const std::string place =
            "[" + WorldMapSpec::GetFormattedLocation(target, 0, WorldMapSpec::EnumLocationFormat::Flat) + "]";
        forChat = Lang::GetString("weather14", place);     // "I have begun a rally on the raindrop at {0}..."
        forAll = Lang::GetString("weather13", by, place);  // "{0} has begun a rally on the raindrop at {1}"
    } else if (namesOwner) {
        forChat = Lang::GetString("164046", abbr, owner, title);  // "I have begun a rally on {0}{1}'s {2}..."
        // "Our friend {0} has begun a rally on {1}{2}'s {3}", "{0} has begun a rally on {1}{2}'s {3}"
        forAll = Lang::GetString(isFriend ? "164095_new" : "164095", by, from, of, what);
    } else {
        forChat = Lang::GetString("164047", abbr, title);  // "I have begun a rally on {0}{1}. Join me!"
        // "Our friend {0} has begun a rally on {1}{2}", "{0} has begun a rally on {1}{2}"
        forAll = Lang::GetString(isFriend ? "164096_new" : "164096", by, from, what);
    }
    UIManager::CreateAnnounceToast(forAll);

    if (!isHisOwn) return;
    if (const Ref<Chat::ChatContext> channel = Systems().Chat()->Channel.GetAllianceChannelContext())
        // Other players' clients expect the text also in the place of its key.
        channel->SendSystemMessage(forChat, forChat, Chat::POST_TYPE_ASSEMBLE,
                                   namesOwner ? std::vector{abbr, owner, title} : std::vector{abbr, title});
}

void WorldNews::ReceivePushSinglePVPReward(WorldMapSystem&, const SFSObject& push) {
    // Our game server only sends items; live servers may send all four.
    enum Find { Items = 1, Soldiers, Stars, Levels };
    switch (const int32_t find = push.EnsureGetInt("type")) {
        case Items:
            Systems().Item()->GetRewardController().HandleMyRewardSFSAry(push.GetSFSArray("ra"),
                                                                         EnumRewardAlertType::FlyAnimation);
            return TellOfFind(Lang::GetString("tsbg_24"));  // "Your scouts have found supplies."
        case Soldiers: return TellOfFoundSoldiers(push.GetSFSObject("soldier"));
        case Stars:
        case Levels: return TellOfPromotedHero(push.GetSFSObject("hero"), find == Stars);
    }
}
