// The troops of a battle in numbers: those of both sides, and those of two players.

#include "app/localization/Lang.h"
#include "config/types/ArmyType.h"
#include "social/reports/views/BattleComparison.h"

namespace Mail {

namespace {

// The parts of a number, one in each line. Only the first one is shown even when it is 0.
std::string Lines(int32_t title, const std::vector<std::pair<int32_t, int32_t>>& parts) {
    std::string text = Lang::GetString(title);
    for (const auto& [key, number] : parts)
        if (number > 0 || key == parts.front().first) text += "\n" + Lang::GetString(key) + std::to_string(number);
    return text;
}
std::string LossDetail(const MailArmyModel& army) {
    if (army.H2D <= 0 && army.F2D <= 0) return "";
    // "How the losses are made up", "Killed in battle: ", "Of the wounded, without a bed: ", "Lost later: "
    return Lines(165313, {{165314, army.Dead - army.H2D - army.F2D}, {165315, army.H2D}, {165317, army.F2D}});
}
std::string WoundedDetail(const MailArmyModel& army) {
    if (army.D2H <= 0) return "";
    // "How the wounded are made up", "Wounded in battle: ", "Saved from death: "
    return Lines(165318,
                 {{165319, army.Hurt + army.H2D + army.H2G - army.D2H}, {165320, army.D2H - army.H2D - army.H2G}});
}
std::string SurvivorDetail(const MailArmyModel& army) {
    // "How the survivors are made up", "Unhurt: ", "Healed at once: "
    return army.H2G > 0 ? Lines(165321, {{165322, army.Num - army.H2G}, {165323, army.H2G}}) : "";
}
std::string NoFightDetail(const MailBattleSide& side) {
    std::map<int32_t, int64_t> idle = side.GetNoFightForceInfo();
    if (idle.empty()) return "";
    int64_t total = 0;
    for (const auto& [type, count] : idle) total += count;
    const auto of = [&](ArmyType type) { return idle[static_cast<int32_t>(type)]; };
    return Lang::GetString("no_fight_tip", total, of(ArmyType::ARM_INFANTRY), of(ArmyType::ARM_CAVALRY),
                           of(ArmyType::ARM_ARCHER), of(ArmyType::ARM_BATTERING));
}

// What the defender's towers and traps have done, how many traps were lost, and which dead the protection has saved.
struct HomeDefence {
    int32_t Kills = 0, LostTraps = 0, SavedTroops = 0;
};
HomeDefence HomeDefenceOf(const MailBattleReportInfoModel& report) {
    HomeDefence home;
    for (const MailArmyInfoModel& tower : report.DefTowerKill) home.Kills += tower.Kill;
    for (const MailArmyInfoModel& fort : report.DefFortLost) {
        home.Kills += fort.Kill;
        home.LostTraps += fort.Dead;
    }
    if (report.DefProtectActivate) home.SavedTroops = std::max(report.ProtectDeadValue, 0);
    return home;
}

// The table under the heads. It is filled by one side after the other: a row that only one of them has is half empty.
class TroopTable {
public:
    explicit TroopTable(const MailBattleReportInfoModel& report) : mReport(report) {
        AddSide(/*isReaders=*/true);
        AddSide(/*isReaders=*/false);
    }
    ComparedRows Rows;

private:
    void Add(std::string_view key, const std::string& value, const std::string& detail = "") {
        const size_t index = std::ranges::find(mKeys, key) - mKeys.begin();
        if (index == mKeys.size()) {
            mKeys.push_back(key);
            Rows.push_back({.Name = Lang::GetString(key)});
        }
        ComparedRow& row = Rows[index];
        if (mIsLeft) {
            row.Left = value;
            row.LeftDetail = detail;
        } else {
            row.Right = value;
            row.RightDetail = detail;
        }
    }
    void AddSide(bool isReaders) {
        mIsLeft = isReaders;
        const MailBattleSide& side = mReport.Side(mIsLeft);
        const MailArmyModel& army = side.ArmyTotal;
        const bool isDefender = &side == &mReport.Def;
        const HomeDefence home = isDefender ? HomeDefenceOf(mReport) : HomeDefence();
        const int32_t saved = home.SavedTroops;
        Add("report_power_lost", CountText(-side.PowerLost));
        Add("report_troops", CountText(army.TroopNum), NoFightDetail(side));
        Add("report_total", CountText(army.Total));
        Add("report_kills", CountText(army.Kill + home.Kills));
        // Troops that the protection has saved count as losses here, and have a row of their own below.
        Add("105019", CountText(army.Dead + saved), LossDetail(army));     // "Losses"
        Add("105545", CountText(army.Hurt), WoundedDetail(army));          // "Wounded"
        Add("105546", CountText(army.Num - saved), SurvivorDetail(army));  // "Survivors"
        if (saved > 0) Add("report_protected", CountText(saved));
        if (home.LostTraps > 0) Add("160647", std::to_string(home.LostTraps));  // "Traps"
        // "Score". Live servers may send it, and the share of kills; ours sends neither.
        if (isDefender && army.ObtainScore >= 0) Add("164273", std::to_string(army.ObtainScore));
        if (!isDefender && army.KillPercent >= 0)
            Add("164274", NumberText(army.KillPercent * 100, "N1") + "%");  // "Killed"
    }

    const MailBattleReportInfoModel& mReport;
    std::vector<std::string_view> mKeys;  // of the rows' names, which may read alike in a translation
    bool mIsLeft = true;
};

}  // namespace

ComparedRows CompareTroops(const MailBattleReportInfoModel& report) { return TroopTable(report).Rows; }

ComparedRows CompareTroops(const MailPlayerInfo* left, const MailPlayerInfo* right) {
    const auto row = [&](const char* name, auto number) {
        return ComparedRow{.Name = Lang::GetString(name),
                           .Left = left ? CountText(number(*left)) : "-",
                           .Right = right ? CountText(number(*right)) : "-"};
    };
    using Player = const MailPlayerInfo&;
    return {row("report_power_lost", [](Player p) { return -p.LostPower; }),
            row("report_total", [](Player p) { return p.MailArmy.Total; }),
            row("report_kills", [](Player p) { return p.MailArmy.Kill; }),
            row("105019", [](Player p) { return p.MailArmy.Dead; }),  // "Losses"
            row("105545", [](Player p) { return p.MailArmy.Hurt; }),  // "Wounded"
            row("105546", [](Player p) { return p.MailArmy.Num; })};  // "Survivors"
}

}  // namespace Mail
