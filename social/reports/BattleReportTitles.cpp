// What lists say of a battle (BattleReport.h): who fought whom, where, and how it ended.

#include <algorithm>

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "config/combat/MonsterTables.h"
#include "config/general/AllianceTables.h"
#include "engine/text/Parse.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "player/models/PlayerModel.h"
#include "social/mail/MailKinds.h"
#include "social/reports/BattleReport.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

// One row may stand for a hundred visitors: 2300 for 2300 to 2399.
Ptr<const Npc_ComingConfigLine> VisitorOf(int32_t id) {
    const auto row = Npc_ComingConfig::GetDataById(id / 100 * 100);
    return row ? row : Npc_ComingConfig::GetDataById(id);
}

// Titles of a battle: an attacker reads that the attack was won or failed, a defender that the place was held or lost.
struct Outcomes {
    const char *won, *held, *failed, *lost;
};
const char* TitleFor(const MailBattleReportInfoModel& report, const Outcomes& titles) {
    if (report.IsAtk) return report.IsWon() ? titles.won : titles.failed;
    return report.IsWon() ? titles.held : titles.lost;
}

// Some titles contain the place's name.
struct PlaceTitles {
    EnumTileType place;
    Outcomes titles;
    const char* name = "";
};
// "Attack won", "Defence held", "Attack failed", "Defence broken"
constexpr PlaceTitles anyPlace{EnumTileType::Empty, {"105578", "105579", "105582", "105580"}};
// "The arena's throne is taken", "The arena's throne is held", "Attack on the arena's throne...", "The throne is lost"
constexpr PlaceTitles arenaThrone{EnumTileType::Throne, {"1055674", "1055675", "1055673", "105703"}};
constexpr Outcomes baseTitles{"attack_base_victory", "defence_base_victory", "attack_base_failure",
                              "defense_base_failure"};
constexpr Outcomes flagTitles{"105578", "105579", "attack_base_failure", "defense_base_failure"};
constexpr PlaceTitles places[] = {
    {EnumTileType::Throne, {"105700", "105702", "105701", "105703"}},     // "The throne is taken"
    {EnumTileType::Trebuchet, {"105704", "105706", "105705", "105707"}},  // "The turret is taken"
    {EnumTileType::SmallThrone, baseTitles, "sub_base"},
    {EnumTileType::FOUR_KINGDOMS_STRONGHOLD_NEW, baseTitles, "highland_name"},
    {EnumTileType::NATIONAL_WAR_FLAG, flagTitles, "strongest_country_58"},       // "Flag"
    {EnumTileType::NATIONAL_WAR_MAIN_FLAG, flagTitles, "strongest_country_59"},  // "Main Flag"
};

const PlaceTitles& TitlesOfPlace(const MailBattleReportInfoModel& report) {
    const EnumTileType place{report.PointType};
    if (place == EnumTileType::Throne && Systems().WorldMap()->DataRef().IsCrossArenaServer(report.ActualServerId))
        return arenaThrone;
    const PlaceTitles* found = std::ranges::find(places, place, &PlaceTitles::place);
    return found == std::end(places) ? anyPlace : *found;
}

std::string PlaceTitle(const MailBattleReportInfoModel& report) {
    const PlaceTitles& place = TitlesOfPlace(report);
    return Lang::GetString(TitleFor(report, place.titles), *place.name ? Lang::GetString(place.name) : "");
}

std::string LossesLine(const MailBattleReportInfoModel& report) {
    // "Beaten: ", "Losses"
    return Lang::GetString(108554) + NumberText(report.KillNum, "N0") + " " +
           Lang::Labelled(Lang::GetString(105019), NumberText(report.DeadNum, "N0")) + "···";
}

const char* TerritoryTitle(const MailBattleReportInfoModel& report) {
    switch (EnumTileType{report.PointType}) {
        // "The gate is taken", "Attack on the gate failed"
        case EnumTileType::TimeSpaceDoor: return TitleFor(report, {"161931", "", "161932", ""});
        // "The fortress guards are beaten", "The fortress is held", "Attack on the fortress failed",
        // "The fortress is under siege"
        case EnumTileType::AllianceArea: return TitleFor(report, {"115337", "115339", "115338", "115340"});
        default: return "";
    }
}

const char* VisitorTitle(const MailBattleReportInfoModel& report) {
    if (!report.IsWon()) return "119418";  // "The visitors got away"
    const auto row = VisitorOf(TypeExtension::ToInt(report.Def.User.Uid));
    constexpr int32_t baron = 1, marshal = 2;
    if (row && row->Type == marshal) return "163495";  // "The marshal is beaten"
    if (row && row->Type == baron) return "163482";    // "The baron is beaten"
    return "119417";                                   // "The raiders are beaten"
}

// If nobody owns the place, its guards have fought.
std::string NameOrGuards(const std::string& name) { return name.empty() ? Lang::GetString("report_guards") : name; }

constexpr int32_t battleReports = 105519;  // "Battle Reports"
constexpr SuperWeaponNews weaponNews[] = {
    // "Super weapon defended", "Super weapon lost", "Super weapon ready", "Super weapon scouted"
    {"119407", "119406", battleReports, "mail_list_icon_battle_city_defent_victory"},
    {"119409", "119408", battleReports, "mail_list_icon_battle_city_defent_failure"},
    {"119411", "119410", battleReports, "mail_list_icon_system_other"},
    {"119413", "119412", Lang::ScoutReport, nullptr},
};

std::string TextOfResult(EnumMailBattleResult result) {
    switch (result) {
        case EnumMailBattleResult::WIN: return Lang::GetString(105117);   // "Victory"
        case EnumMailBattleResult::DRAW: return Lang::GetString(105549);  // "Draw"
        default: return Lang::GetString(105118);                          // "Defeat"
    }
}

std::string TakenCampLine(const MailBattleReportInfoModel& report) {
    // "You have taken the camp of {0}."
    if (report.IsAtk) return Lang::GetString(163483, AsTyped(report.Def.User.Name));
    return Lang::GetString(Lang::Versus, AsTyped(report.NameOf(report.Atk)), Lang::GetString(Lang::You));
}

// The second line may be empty.
struct Headline {
    std::string Title, Desc;
};

Headline HeadlineOf(const MailBattleReportInfoModel& report) {
    using enum EnumMailBattleType;
    const auto text = [](const char* key) { return *key ? Lang::GetString(key) : ""; };
    const bool isWon = report.IsWon();
    const std::string result = TextOfResult(report.ReportState);
    const std::string victoryOrDefeat = TextOfResult(isWon ? EnumMailBattleResult::WIN : EnumMailBattleResult::LOOSE);
    switch (report.BattleType) {
        case TUTORIAL_NPC:
            if (!isWon) return {victoryOrDefeat};
            [[fallthrough]];
        case PVP:
        case CITY:
            if (!isWon && report.IsBigLoss) return {result, text("105535")};  // "All of your troops were lost..."
            return {PlaceTitle(report), LossesLine(report)};
        case CAMP: return {result, isWon ? TakenCampLine(report) : ""};
        case TERRITORY:
            // "Beaten: {0}, losses: {1}"
            return {text(TerritoryTitle(report)), Lang::GetString(115341, report.KillNum, report.DeadNum)};
        // "The super weapon is...", "The super weapon is held", "Attack on the super...", "The super weapon is lost"
        case SUPER_WEAPON: return {text(TitleFor(report, {"161074", "161076", "161073", "161075"}))};
        case NPC_COMING: return {text(VisitorTitle(report))};
        default: return {victoryOrDefeat};
    }
}

// The numbers of results in briefs, which differ from EnumMailBattleResult.
EnumMailBattleResult ResultOfBrief(int32_t number) {
    switch (number) {
        case 0: return EnumMailBattleResult::WIN;
        case 1: return EnumMailBattleResult::LOOSE;
        default: return EnumMailBattleResult::DRAW;
    }
}

}  // namespace

const SuperWeaponNews* SuperWeaponNewsOf(std::string_view title) {
    const auto* found = std::ranges::find(weaponNews, title, &SuperWeaponNews::Title);
    return found == std::end(weaponNews) ? nullptr : found;
}

// ---- from the whole report ----

std::string MailBattleReportInfoModel::TextOfName(const std::string& name) const {
    if (name == Raiders) return Lang::GetString(Lang::UnknownAttacker);
    return Type == EnumMailType::MAIL_BIG_SMASH ? Lang::TextOrKey(name) : name;
}

std::string MailBattleReportInfoModel::NameOf(const MailBattleSide& side) const {
    const MailUserModel& user = side.User;
    if (&side == &Atk) return TextOfName(user.Name.empty() ? user.Uid : user.Name);
    if (BattleType == EnumMailBattleType::NPC_COMING)
        if (const auto row = VisitorOf(TypeExtension::ToInt(user.Uid))) return Lang::GetString(row->Name);
    return NameOrGuards(TextOfName(user.Name));
}

void MailBattleReportInfoModel::RefreshTitles() {
    const std::string you = Lang::GetString(Lang::You);
    const std::string defender = BattleType == EnumMailBattleType::CITY ? Lang::GetString("my_ship") : you;
    Title = IsAtk ? Lang::GetString(Lang::Versus, you, AsTyped(NameOf(Def)))
                  : Lang::GetString(Lang::Versus, AsTyped(NameOf(Atk)), defender);
    const Headline headline = HeadlineOf(*this);
    if (!headline.Title.empty()) CellTitle = headline.Title;
    CellDesc = headline.Desc.empty() ? Title : headline.Desc;
}

// ---- from what lists get: names and the result, or news of a super weapon ----

void MailBattleReportInfoModel::RefreshContent(const SFSObject& data) {
    const SFSValue contents = data.GetData("contents");
    if (!contents) return;
    if (contents.Type() == SFSType::UtfString) return ShowSuperWeapon(contents.ToUtfString());
    MailInfoModel::RefreshContent(data);
    if (contents.Type() == SFSType::Object) ShowBrief(contents.As<SFSObject>());
}

void MailBattleReportInfoModel::ShowBrief(const SFSObject& brief) {
    const std::string visitor = brief.EnsureGetUtfString("npcId"), attacker = brief.EnsureGetUtfString("atkName");
    std::string defender = brief.EnsureGetUtfString("defName");
    if (!visitor.empty()) {  // in a brief, it is the row's id
        const auto row = Npc_ComingConfig::GetDataById(TypeExtension::ToInt(visitor));
        defender = row ? Lang::GetString(row->Name) : "";
    }
    const bool hasPlayerAttacked = Me().Name.Value() == attacker;
    Title = hasPlayerAttacked
                ? Lang::GetString(Lang::Versus, Lang::GetString(Lang::You), AsTyped(NameOrGuards(TextOfName(defender))))
                : Lang::GetString(Lang::Versus, AsTyped(TextOfName(attacker)), Lang::GetString("my_ship"));
    const std::string result = TextOfResult(ResultOfBrief(brief.EnsureGetInt("win")));
    ShowContent = Lang::GetString(105548, result);  // "Result: {0}"
    if (!KindOf(Type).Sender) FromName = result;    // lists begin with it; an event's reports come from "System"
    brief.Take("isAttackDeclare", IsAttackDeclare);
}

void MailBattleReportInfoModel::ShowSuperWeapon(const std::string& text) {
    ContentsId = ShowContent = Contents = text;
    SetSuperWeaponInfo();
    const SuperWeaponNews* news = SuperWeaponNewsOf(TitleId);
    if (!news) return;
    CellTitle = Lang::GetString(news->Group);
    FromName = Lang::GetString("HeroName_2088");  // "Nora Swift"
    CellDesc = Title;
}

// key|place|level|weapon, and the opponent if there was one
void MailBattleReportInfoModel::SetSuperWeaponInfo() {
    const std::vector<std::string_view> parts = Split(ContentsId, '|');
    if (parts.size() != 4 && parts.size() != 5) return;
    const auto row = Alliance_ScienceConfig::GetDataById(TypeExtension::ToInt(parts[3]));
    const std::string weapon =
        row ? Format("{0}{1} {2}", Lang::GetString("heroLevel_name"), parts[2], Lang::GetString(row->Name)) : "";
    std::string place = WorldMapSpec::GetFormattedLocation(TypeExtension::ToLong(parts[1]), 0,
                                                           WorldMapSpec::EnumLocationFormat::Bracket);
    std::erase_if(place, [](char each) { return each == '[' || each == ']'; });  // 12:34, which no format gives
    const auto* news = std::ranges::find(weaponNews, parts[0], &SuperWeaponNews::Text);
    if (news == std::end(weaponNews)) return;
    Contents = Lang::GetString(news->Text, place, weapon, parts.size() == 5 ? AsTyped(parts[4]) : "");
    TitleId = news->Title;
    Title = Lang::GetString(TitleId);
}

}  // namespace Mail
