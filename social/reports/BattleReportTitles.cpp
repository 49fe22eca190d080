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

// A row may stand for a hundred visitors, whose ids follow its own.
Ptr<const Npc_ComingConfigLine> VisitorOf(int32_t id) {
    const auto row = Npc_ComingConfig::GetDataById(id / 100 * 100);
    return row ? row : Npc_ComingConfig::GetDataById(id);
}

// The titles of victory and defeat there, for attacker and defender. Some contain the place's name.
struct PlaceTitles {
    EnumTileType place;
    const char *won, *held, *failed, *lost, *name = "";
};
// "Attack won", "Defence held", "Attack failed", "Defence broken"
constexpr PlaceTitles anyPlace{EnumTileType::Empty, "105578", "105579", "105582", "105580"};
// "The arena's throne is taken", "The arena's throne is held", "Attack on the arena's throne...", "The throne is lost"
constexpr PlaceTitles arenaThrone{EnumTileType::Throne, "1055674", "1055675", "1055673", "105703"};
constexpr PlaceTitles places[] = {
    {EnumTileType::Throne, "105700", "105702", "105701", "105703"},     // "The throne is taken"
    {EnumTileType::Trebuchet, "105704", "105706", "105705", "105707"},  // "The turret is taken"
    {EnumTileType::SmallThrone, "attack_base_victory", "defence_base_victory", "attack_base_failure",
     "defense_base_failure", "sub_base"},
    {EnumTileType::FOUR_KINGDOMS_STRONGHOLD_NEW, "attack_base_victory", "defence_base_victory", "attack_base_failure",
     "defense_base_failure", "highland_name"},
    {EnumTileType::NATIONAL_WAR_FLAG, "105578", "105579", "attack_base_failure", "defense_base_failure",
     "strongest_country_58"},  // "Flag"
    {EnumTileType::NATIONAL_WAR_MAIN_FLAG, "105578", "105579", "attack_base_failure", "defense_base_failure",
     "strongest_country_59"},  // "Main Flag"
};

std::string PlaceTitle(const MailBattleReportInfoModel& report) {
    const EnumTileType place{report.PointType};
    const PlaceTitles* found = std::ranges::find(places, place, &PlaceTitles::place);
    const PlaceTitles& titles =
        found == std::end(places) ? anyPlace
        : place == EnumTileType::Throne && Systems().WorldMap()->DataRef().IsCrossArenaServer(report.ActualServerId)
            ? arenaThrone
            : *found;
    const char* title =
        report.IsWon() ? (report.IsAtk ? titles.won : titles.held) : (report.IsAtk ? titles.failed : titles.lost);
    return Lang::GetString(title, *titles.name ? Lang::GetString(titles.name) : "");
}

std::string LossesLine(const MailBattleReportInfoModel& report) {
    // "Beaten: ", "Losses"
    return Lang::GetString(108554) + NumberText(report.KillNum, "N0") + " " + Lang::GetString(105019) +
           Lang::GetString("single_colon") + NumberText(report.DeadNum, "N0") + "···";
}

const char* TerritoryTitle(const MailBattleReportInfoModel& report) {
    const bool isWon = report.IsWon();
    switch (EnumTileType{report.PointType}) {
        // "The gate is taken", "Attack on the gate failed"
        case EnumTileType::TimeSpaceDoor: return !report.IsAtk ? "" : isWon ? "161931" : "161932";
        case EnumTileType::AllianceArea:
            // "The fortress is taken", "Attack on the fortress failed", "The fortress is held", "The fortress is lost"
            return report.IsAtk ? (isWon ? "115337" : "115338") : (isWon ? "115339" : "115340");
        default: return "";
    }
}

const char* VisitorTitle(const MailBattleReportInfoModel& report) {
    if (!report.IsWon()) return "119418";  // "The visitors got away"
    const auto row = VisitorOf(TypeExtension::ToInt(report.Def.User.Uid));
    // "The marshal is beaten", "The baron is beaten", "The raiders are beaten"
    return row && row->Type == 2 ? "163495" : row && row->Type == 1 ? "163482" : "119417";
}

// Nobody may own the place: then its guards have fought.
std::string NameOrGuards(const std::string& name) { return name.empty() ? Lang::GetString("report_guards") : name; }

// What the alliance hears of its super weapon, and the reports among which lists count it.
struct WeaponNews {
    std::string_view Text, Title;
    int32_t Group;
};
constexpr int32_t battleReports = 105519;  // "Battle Reports"
constexpr WeaponNews weaponNews[] = {
    {"119407", "119406", battleReports},      // "Super weapon defended"
    {"119409", "119408", battleReports},      // "Super weapon lost"
    {"119411", "119410", battleReports},      // "Super weapon ready": for battle
    {"119413", "119412", Lang::ScoutReport},  // "Super weapon scouted"
};

struct Headline {
    std::string Title, Desc;
};

Headline HeadlineOf(const MailBattleReportInfoModel& report) {
    using enum EnumMailBattleType;
    const auto text = [](const char* key) { return *key ? Lang::GetString(key) : ""; };
    const bool isWon = report.IsWon();
    // "Victory", "Draw", "Defeat"
    const char* result = isWon ? "105117" : report.ReportState == EnumMailBattleResult::DRAW ? "105549" : "105118";
    switch (report.BattleType) {
        case TUTORIAL_NPC:
            if (!isWon) return {text("105118")};  // "Defeat"
            [[fallthrough]];
        case PVP:
        case CITY:
            if (!isWon && report.IsBigLoss) return {text(result), text("105535")};  // "All of your troops were lost..."
            return {PlaceTitle(report), LossesLine(report)};
        case CAMP:
            if (!isWon) return {text(result)};
            // "You have taken the camp of {0}.", "{0} vs {1}", "You"
            return {text(result), report.IsAtk
                                      ? Format(text("163483"), AsTyped(report.Def.User.Name))
                                      : Format(text("105547"), AsTyped(report.NameOf(report.Atk)), text("102187"))};
        // "Killed: {0}, lost: {1}"
        case TERRITORY: return {text(TerritoryTitle(report)), Format(text("115341"), report.KillNum, report.DeadNum)};
        // "The super weapon is...", "Attack on the super...", "The super weapon is held", "The super weapon is lost"
        case SUPER_WEAPON: return {text(report.IsAtk ? (isWon ? "161074" : "161073") : (isWon ? "161076" : "161075"))};
        case NPC_COMING: return {text(VisitorTitle(report))};
        default: return {text(isWon ? "105117" : "105118")};  // "Victory", "Defeat"
    }
}

}  // namespace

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
    Title = IsAtk ? Lang::GetString(Lang::Versus, you, AsTyped(NameOf(Def)))
                  : Lang::GetString(Lang::Versus, AsTyped(NameOf(Atk)),
                                    BattleType == EnumMailBattleType::CITY ? Lang::GetString("my_ship") : you);
    const Headline headline = HeadlineOf(*this);
    if (!headline.Title.empty()) CellTitle = headline.Title;
    CellDesc = headline.Desc.empty() ? Title : headline.Desc;
}

// ---- from what lists get: names and the result, or news of a super weapon ----

void MailBattleReportInfoModel::RefreshContent(const SFSObject& data) {
    const SFSValue contents = data.GetData("contents");
    if (!contents) return;
    MailInfoModel::RefreshContent(data);
    if (contents.Type() == SFSType::UtfString) return ShowSuperWeapon(contents.ToUtfString());
    if (contents.Type() != SFSType::Object) return;

    const SFSObject brief = contents.As<SFSObject>();
    const std::string visitor = brief.EnsureGetUtfString("npcId"), attacker = brief.EnsureGetUtfString("atkName");
    std::string defender = brief.EnsureGetUtfString("defName");
    if (!visitor.empty()) {
        const auto row = Npc_ComingConfig::GetDataById(TypeExtension::ToInt(visitor));  // here it is the row's own id
        defender = row ? Lang::GetString(row->Name) : "";
    }
    const bool isOwn = Me().Name.Value() == attacker;
    Title = isOwn
                ? Lang::GetString(Lang::Versus, Lang::GetString(Lang::You), AsTyped(NameOrGuards(TextOfName(defender))))
                : Lang::GetString(Lang::Versus, AsTyped(TextOfName(attacker)), Lang::GetString("my_ship"));
    const int32_t win = brief.EnsureGetInt("win");
    // "Victory", "Defeat", "Draw": another order than in EnumMailBattleResult
    const std::string result = Lang::GetString(win == 0 ? 105117 : win == 1 ? 105118 : 105549);
    ShowContent = Lang::GetString(105548, result);  // "Result: {0}"
    if (!KindOf(Type).Sender) FromName = result;    // lists begin with it; an event's reports come from "System"
    brief.Take("isAttackDeclare", IsAttackDeclare);
}

void MailBattleReportInfoModel::ShowSuperWeapon(const std::string& text) {
    ContentsId = ShowContent = Contents = text;
    SetSuperWeaponInfo();
    const auto* news = std::ranges::find(weaponNews, TitleId, &WeaponNews::Title);
    if (news == std::end(weaponNews)) return;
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
    const auto* news = std::ranges::find(weaponNews, parts[0], &WeaponNews::Text);
    if (news == std::end(weaponNews)) return;
    Contents = Lang::GetString(news->Text, place, weapon, parts.size() == 5 ? AsTyped(parts[4]) : "");
    TitleId = news->Title;
    Title = Lang::GetString(TitleId);
}

}  // namespace Mail
