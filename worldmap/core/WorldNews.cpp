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
        return Lang::GetString(row->IsGoblin() ? "assemble_Lv2" : "assemble_Lv", row->Level);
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

// A rally that somebody has begun, and how it is told.
class RallyNews {
public:
    explicit RallyNews(const SFSObject& push)
        : Type(static_cast<EnumTileType>(push.EnsureGetInt("t"))),
          TargetLocationId(push.EnsureGetLong("pid")),
          mStarter(push.EnsureGetUtfString("n")),
          mOwner(push.EnsureGetUtfString("on")),
          mAlliance(WorldMapSpec::GetFormattedPlayerNameFlat(push.EnsureGetUtfString("asn"), "")),
          mTargetTitle(RallyTargetTitle(Type, push)) {}

    const EnumTileType Type;  // of its target
    const int64_t TargetLocationId;

    // Everybody who hears of it reads this.
    std::string Announcement(bool isOfFriends) const {
        const std::string starter = AsTyped(mStarter), alliance = AsTyped(mAlliance);
        const std::string target = Type == EnumTileType::City ? AsTyped(mTargetTitle) : mTargetTitle;
        // "{0} has begun a rally on the raindrop at {1}"
        if (Type == EnumTileType::WEATHER_RAINDROP) return Lang::GetString("weather13", starter, Place());
        // "Our friend {0} has begun a rally on {1}{2}'s {3}", "{0} has begun a rally on {1}{2}'s {3}"
        if (NamesOwner())
            return Lang::GetString(isOfFriends ? "164095_new" : "164095", starter, alliance, AsTyped(mOwner), target);
        // "Our friend {0} has begun a rally on {1}{2}", "{0} has begun a rally on {1}{2}"
        return Lang::GetString(isOfFriends ? "164096_new" : "164096", starter, alliance, target);
    }

    // The player writes this into his alliance's chat if he has begun it.
    std::string OwnMessage() const {
        // "I have begun a rally on the raindrop at {0}..."
        if (Type == EnumTileType::WEATHER_RAINDROP) return Lang::GetString("weather14", Place());
        // "I have begun a rally on {0}{1}'s {2}..."
        if (NamesOwner()) return Lang::GetString("164046", mAlliance, mOwner, mTargetTitle);
        return Lang::GetString("164047", mAlliance, mTargetTitle);  // "I have begun a rally on {0}{1}. Join me!"
    }
    // What the text's places stand for, in their order.
    std::vector<std::string> MessageWords() const {
        return NamesOwner() ? std::vector{mAlliance, mOwner, mTargetTitle} : std::vector{mAlliance, mTargetTitle};
    }

private:
    bool NamesOwner() const {
        return !mOwner.empty() && Type != EnumTileType::LargeMonster && Type != EnumTileType::City;
    }
    std::string Place() const {
        return "[" + WorldMapSpec::GetFormattedLocation(TargetLocationId, 0, WorldMapSpec::EnumLocationFormat::Flat) +
               "]";
    }

    const std::string mStarter;
    const std::string mOwner, mAlliance, mTargetTitle;  // whose tile is attacked, that player's alliance, and the tile
};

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

void TellOfHeroStars(const SFSObject& data) {
    const Ptr<HeroSystem> heroes = Systems().Hero();
    const Ref<HeroCardInfo> hero = heroes->HeroListManager.GetHeroByUUID(data.EnsureGetUtfString("uuid"));
    if (!hero) return;
    const int32_t starsBefore = hero->Star();
    heroes->HeroListManager.UpdateHeroInfo(data);
    const auto celebrate = [hero] {
        if (const auto view = Systems().Hero()->ShowHeroPromotionStarView(*hero)) view->DoUpgradeStarAni();
    };
    // "The journey has hardened {0}. Stars +{1}"
    TellOfFind(Lang::GetString("tsbg_26", hero->Name(), hero->Star() - starsBefore), {&*heroes, celebrate});
}

void TellOfHeroLevels(const SFSObject& data) {
    const Ptr<HeroSystem> heroes = Systems().Hero();
    const Ref<HeroCardInfo> hero = heroes->HeroListManager.GetHeroByUUID(data.EnsureGetUtfString("uuid"));
    if (!hero) return;
    const int32_t levelBefore = hero->Level();
    heroes->HeroListManager.UpdateHeroInfo(data);
    const int32_t gain = hero->Level() - levelBefore;
    const auto celebrate = [hero, gain] {
        if (const auto view = Systems().Hero()->ShowHeroPromotionLevelView(*hero)) view->DoUpgradeLevelAni(gain);
    };
    // "The journey has taught {0} a lot. Level +{1}"
    TellOfFind(Lang::GetString("tsbg_27", hero->Name(), gain), {&*heroes, celebrate});
}

}  // namespace

void WorldNews::ReceivePushAllianceMassMarch(WorldMapSystem& world, const SFSObject& push) {
    const RallyNews rally(push);
    const bool isHisOwn = push.EnsureGetUtfString("uid") == world.DataRef().MyUid();
    if (rally.Type == EnumTileType::LargeMonster) {
        if (!push.ContainsKey("pointItem")) return;  // nothing names the monster; our game server always does
        // His message below takes it along. If he couldn't send one, it is out of date by the next rally.
        world.DataController().RallyTargetLocationId = isHisOwn ? rally.TargetLocationId : -1;
    }
    UIManager::CreateAnnounceToast(rally.Announcement(world.DataRef().IsFriend(push.EnsureGetUtfString("aid"))));

    if (!isHisOwn) return;
    const std::string message = rally.OwnMessage();
    if (const Ref<Chat::ChatContext> channel = Systems().Chat()->Channel.GetAllianceChannelContext())
        // Other players' clients expect the text also in the place of its key.
        channel->SendSystemMessage(message, message, Chat::POST_TYPE_ASSEMBLE, rally.MessageWords());
}

void WorldNews::ReceivePushSinglePVPReward(WorldMapSystem&, const SFSObject& push) {
    // Our game server only sends items; live servers may send all four.
    enum Find { Items = 1, Soldiers, Stars, Levels };
    switch (push.EnsureGetInt("type")) {
        case Items:
            Systems().Item()->GetRewardController().HandleMyRewardSFSAry(push.GetSFSArray("ra"),
                                                                         EnumRewardAlertType::FlyAnimation);
            return TellOfFind(Lang::GetString("tsbg_24"));  // "Your scouts have found supplies."
        case Soldiers: return TellOfFoundSoldiers(push.GetSFSObject("soldier"));
        case Stars: return TellOfHeroStars(push.GetSFSObject("hero"));
        case Levels: return TellOfHeroLevels(push.GetSFSObject("hero"));
    }
}
