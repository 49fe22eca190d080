/*
 * Fills an alliance's record from the server's messages, empties it again, and derives from it the
 * flag, the language icon, the name with its tag and whether the player leads. ParseFrom writes
 * into the existing object, so what the record held before can survive a message. Plain fields
 * change silently, while the reactive ones are set through their properties, which pages and
 * badges subscribe to.
 */
#include "alliance/core/AllianceModel.h"

#include "alliance/core/AllianceCommon.h"
#include "config/general/LanguageTables.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "worldmap/core/WorldMapSpec.h"

// A message that lacks a key of Read clears that field, so our game server always sends the whole record.
void AllianceModel::ParseFrom(const SFSObject& data) {
    // Take leaves a field as it was if its key is missing: a message without "rank" keeps rank 3,
    // but one without "alliancename" leaves an empty name.
    data.Take("uid", UId).Read("alliancename", Name).Take("abbr", Abbr).Read("abbrRename", AbbrRename);
    data.Take("intro", Intro).Take("announce", Announce).Take("language", Language).Take("country", Country);
    data.Take("icon", Icon).Read("learderUid", LearderUid).Read("learderName", LearderName);
    // Also runs on an icon kept from before, which a second pass doesn't change. After it Icon is
    // neither empty nor GreyFlag.
    Icon = GetAllianceIcon(Icon);
    data.Read("maxMember", MaxMember).Read("curMember", CurMember).Read("recruit", Recruit);
    data.Read("oldfightpower", Oldfightpower).Read("giftlevel", Giftlevel).Read("reicon", Reicon);
    data.Read("present_level", Presentlevel).Read("present_exp", PresentExp).Read("present_maxexp", PresentMaxExp);
    data.Read("supplies", Suppily).Read("science_parts", ScienceParts).Take("parts_max", SciencePartsMax);
    data.Read("rankone", RankNames[0]).Read("ranktwo", RankNames[1]).Read("rankthree", RankNames[2]);
    data.Read("rankfour", RankNames[3]).Read("rankfive", RankNames[4]);
    data.Read("createtime", Createtime).Read("castleRestriction", CastleRestriction);
    PowerRestriction = static_cast<int32_t>(data.EnsureGetLong("powerRestriction"));
    Fightpower = Truncate64(data.EnsureGetDouble("fightpower"));
    data.Take("rank", Rank).Take("accPoint", AllianceHonorPoint).Read("corps_command_lv", CropCommandLv);
    data.Take("serverId", ServerId).Take("sid", OServerId).Take("pd", SmallThroneIndex).Take("system", System);
    data.TakeFlag("active", LivnessFlag).TakeSeconds("jointime", JoinTime);
    // Reads Language, so it must come after the line that takes it.
    MakeCountryIconFromConfig();

    // These come last, so that a subscriber who hears of a change finds the plain fields already
    // filled.
    data.Read("alliancepoint", Alliancepoint).Read("helpcount", Helpcount);
    data.Take("rallyPoint", RallyPoint).Take("leaderPoint", LeaderPoint);
    data.Take("militaryNum", MilitaryNum).Take("applyCount", ApplyCount);
}

void AllianceModel::Clear() {
    // Assigns only the base part. Assigning the whole model would also touch the reactive
    // properties and the two lively thresholds.
    static_cast<AllianceRecord&>(*this) = {};
    for (auto* count : {&Alliancepoint, &Helpcount, &MilitaryNum, &ApplyCount}) count->SetValue(0);
    for (auto* mark : {&RallyPoint, &LeaderPoint}) mark->SetValue(0);
}

// No page shows this icon at present: they show the alliance's own flag.
void AllianceModel::MakeCountryIconFromConfig() {
    CountryIcon = "";
    // A text that isn't a number leaves the icon empty. A number without a row in the tables gives
    // "0black".
    const auto id = ParseNumber<int32_t>(Language.empty() ? "115600" : Language);  // "All languages"
    if (!id) return;
    CountryIcon = "0black";
    const auto language = LanguageConfig::GetDataByLang_Id(*id);
    if (!language) return;
    // The second table is asked for "zh_CN" where the first says just "zh".
    const auto info = Language_InfoConfig::GetLanguageByType(language->Lang_Ma == "zh" ? "zh_CN" : language->Lang_Ma);
    if (info) CountryIcon = info->Icon == "TW" && PlayerSystem::CheckTaiWanFlag() ? "CN" : info->Icon;
}

std::string AllianceModel::GetAllianceIcon(const std::string& icon) {
    return icon.empty() || icon == GreyFlag ? "Ocean" : icon;
}

std::string AllianceModel::FlagOrGrey(const std::string& icon) { return icon.empty() ? GreyFlag : icon; }

std::string AllianceModel::GetFormatedName() const { return WorldMapSpec::GetFormattedPlayerNameFlat(Abbr, Name); }

bool AllianceModel::IsSelfLeader() {
    const PlayerModel& player = Me();
    return player.Alliance && player.Alliance->LearderUid == player.Uid;
}
