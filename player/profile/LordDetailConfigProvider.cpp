/*
 * Turns the table of lord details into lines of name and formatted value for each area. For most
 * kinds of row the client computes a value from effects or attributes, and a figure from the
 * server for the same row id replaces it; differences between the two are kept for a debug text.
 * Rows of normal attributes are read from the player's power instead. GetLordDetailData drops the
 * old figures and fetches new ones, so lines built before its callback show the client's values.
 */
#include "player/profile/LordDetailConfigProvider.h"

#include <algorithm>
#include <optional>

#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/effects/BuildEffectProvider.h"
#include "city/troops/TroopsSystem.h"
#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "player/power/PlayerPowerCtrl.h"

namespace {

using DetailLine = LorddetailsConfigLine;
using DetailShow = EnumLordDetailsShowType;
constexpr const char* noValue = "N/A";

// What heroes on guard add.
EffectValue GarrisonEffectOf(const DetailLine& row) {
    // Without a hero provider, and for any other effect, the result is an empty value, which adds
    // nothing to the sum in EffectOf.
    const auto& heroes = Systems().BuffComputation()->HeroProvider;
    if (heroes && row.SingleGameEffect() == GameEffect::FORT_PRODUCT_SPEED_EFFECT)
        return heroes->GetEffectValue(EnumHeroGuradArea::AREA_ATTACK, SkillAddType::Type_Craftsman, nullptr);
    if (heroes && row.SingleGameEffect() == GameEffect::SHELTER_CAPACITY_MAX)
        return heroes->GetEffectValue(EnumHeroGuradArea::AREA_ECONOMICS, SkillAddType::Type_ImproveShelter, nullptr);
    return {};
}

// Some attributes count whole percent.
EffectValue ShareOf(AttributeType type) {
    // Such an attribute has no float part, only a whole number: 25 becomes 0.25, which ClientText
    // multiplies by 100 and shows as "25%". A sum with a float part is passed on unchanged.
    const EffectValue sum = Systems().BuffComputation()->SumAllEffect(type);
    return sum.FloatValue() == 0 && sum.LongValue > 0 ? EffectValue(static_cast<float>(sum.LongValue) / 100) : sum;
}

EffectValue ValueOf(GameEffect id, CalculationType type) {
    if (id == GameEffect()) return {};
    // These three effects are taken from the robots' display value and not from the buff
    // calculation. The value goes in as a whole number, so its decimals are lost.
    const bool isOfRobots =
        id == GameEffect::ALL_ADD_ATK || id == GameEffect::ALL_ADD_DEF || id == GameEffect::ALL_ADD_HP;
    if (!isOfRobots) return Systems().BuffComputation()->CalculateSingle({id, type}, /*isForCustomize=*/false);
    EffectValue value;
    value.LongValue = Truncate32(CrazyRobot::GetEffectDisplayValue(id));
    return value;
}

EffectValue EffectOf(const DetailLine& row) {
    // An attribute shown in percent is answered by its sum alone, without garrison, effects or
    // offices. Attributes with normal display don't come here, as ClientText sends them to
    // AttributeOf.
    if (row.Attr != AttributeType() && row.Show == DetailShow::Display_Percent) return ShareOf(row.Attr);
    BuffComputationSystem& effects = *Systems().BuffComputation();
    EffectValue total = GarrisonEffectOf(row);
    // A row can name several effects and offices. They are added up, all with the row's one
    // calculation type.
    for (GameEffect id : row.GameEffects()) total = total + ValueOf(id, row.CalulationType());
    for (OfficeEffect id : row.Effect_Office)
        total = total + effects.CalculateSingle({id, row.CalulationType()}, /*isForCustomize=*/false);
    if (row.SingleEffectId() == "attack_declare")  // no row has it now
        total = total + Systems().Building()->EffectProvider().GetEffectValue(BuildLevelEffect::DEC_ATK, nullptr);
    return total;
}

// An attribute in full: with what the city gives before effects.
int64_t AttributeOf(AttributeType type) {
    const auto withEffects = [type](int64_t base) {
        return Systems().BuffComputation()->GetAttributeValue(type, base);
    };
    // `whole` includes the effects. Without a building for it (0) they are shown alone.
    const auto orEffects = [&](int64_t whole) { return whole != 0 ? whole : withEffects(0); };
    TroopsSystem& troops = *Systems().Troops();
    switch (type) {
        case AttributeType::MarchQueue: return withEffects(1);
        case AttributeType::WorldMarchMaxSoldier: return orEffects(troops.Troop().GetMaxSoldier());
        case AttributeType::ArmyTrainMaxCount: return withEffects(troops.Army().GetBasicTrainNumber());
        case AttributeType::WallTrapMaxCapacity: return orEffects(troops.Army().GetMaxFortCapacity());
        case AttributeType::HospitalSoldierCapcity: return orEffects(troops.Army().GetAllHospitalMaxCureCapacity());
        case AttributeType::CityDefenseMaxValue: return withEffects(BasicWallDefense());
        default: return withEffects(0);
    }
}

std::string PercentText(float percent) {
    // The pattern yields no digits for zero, hence the "0" put in their place: 0 gives "0%" and
    // 12.5 gives "12.5%".
    const std::string digits = NumberText(percent, "#.##");
    return (digits.empty() ? "0" : digits) + "%";
}

std::string ClientText(const DetailLine& row) {
    // Effects are fractions here, so 0.125 is shown as "12.5%". The server's figures skip this
    // factor.
    if (row.Show != DetailShow::Normal) return PercentText(EffectOf(row).FloatValue() * 100);
    if (row.Attr != AttributeType()) return NumberText(AttributeOf(row.Attr), "N0");
    const EffectValue value = EffectOf(row);
    // An effect of zero reads as noValue, while an attribute of zero is printed as "0" by the line
    // above.
    return value.IsZero() ? noValue : NumberText(value.LongValue, "N0");
}

std::string ServerText(const DetailLine& row, float figure) {
    if (row.Show != DetailShow::Normal) return PercentText(figure);         // it is in percent already
    // The comparison is strict, so the smallest positive float itself counts as none, and so do
    // zero and negative figures. This matters for effects only; attributes print their number
    // anyway.
    const bool isSome = figure > std::numeric_limits<float>::denorm_min();  // which the server sends for none
    return row.Attr != AttributeType() || isSome ? NumberText(figure, "N0") : noValue;
}

RoleCellModel LineOf(const DetailLine& row, std::string value) {
    using enum RoleCellModel::Kind;
    return {row.IsTitle() ? BigTitle : Data, Lang::GetString(row.Name), std::move(value)};
}

}  // namespace

std::vector<const DetailLine*> LordDetailConfigProvider::GetIDListByAreaType(EnumLordDetailsAreaType area) {
    constexpr int32_t UNUSED_MIN_ID = 46616, UNUSED_MAX_ID = 46640;  // the table has none of them now
    std::vector<const Line*> rows;
    // Both ends belong to the gap: 46616 and 46640 are dropped, 46615 and 46641 stay.
    for (const Line* row : LorddetailsConfig::AllBy<&Line::Area>(area))
        if (row->Id < UNUSED_MIN_ID || row->Id > UNUSED_MAX_ID) rows.push_back(row);
    // Rows of the same Type keep the order in which the table gave them; a plain sort could mix
    // them up.
    std::ranges::stable_sort(rows, {}, &Line::Type);
    return rows;
}

// Single rows are hidden by their id, the resources as a whole area by one switch. The list for
// the battle status doesn't ask this.
bool LordDetailConfigProvider::IsHidden(const Line& row) const {
    // Rows of power. Today's table has none for the lord and for heroes.
    constexpr int32_t ofLord = 46363, ofPlanes = 46400, ofResearch = 46366, ofHeroes = 46424, ofHeroesToo = 46425;
    const ItemSwitchModel& switches = mParentSystem.DataConfig.Switch.ItemSwitch;
    switch (row.Id) {
        case ofLord: return true;
        case ofPlanes: return switches.TowerDefence_HideAirforceSwitch;
        case ofResearch: return switches.TowerDefence_HideScienceSwitch;
        case ofHeroes:
        case ofHeroesToo: return switches.TowerDefence_HideHeroSwitch;
        default:
            return row.Area == EnumLordDetailsAreaType::Resources &&
                   switches.TowerDefence_HideResourceAttrInRoleInfoView;
    }
}

std::vector<RoleCellModel> LordDetailConfigProvider::GetLordAttrListByAreaType(EnumLordDetailsAreaType area) {
    std::vector<RoleCellModel> lines;
    // Titles get an empty value and skip the calculation, so they can't show up among the
    // differences.
    for (const Line* row : GetIDListByAreaType(area))
        if (!IsHidden(*row)) lines.push_back(LineOf(*row, row->IsTitle() ? "" : GetAttributeEffectValue(*row)));
    return lines;
}

std::vector<RoleCellModel> LordDetailConfigProvider::GetLordAttrListBattleStatus(const PlayerModel& player) {
    std::vector<RoleCellModel> lines;
    for (const Line* row : GetIDListByAreaType(EnumLordDetailsAreaType::BattleStatus)) {
        // The values come from the given player, not from the server figures, which belong to
        // one's own lord. A row whose attribute isn't found is left out here, whereas
        // GetAttributeEffectValue shows it as zero.
        if (row->IsTitle())
            lines.push_back(LineOf(*row, ""));
        else if (const auto value = PlayerPowerCtrl::FindAttribute(row->SingleEffectId(), player))
            lines.push_back(LineOf(*row, FormatValue(*row, static_cast<double>(*value))));
    }
    return lines;
}

std::string LordDetailConfigProvider::FormatValue(const Line& row, double value) {
    // The value counts percent already: 15 gives "15%", without the factor that ClientText
    // applies.
    return NumberText(value, "N0") + (row.Show == DetailShow::Display_Percent ? "%" : "");
}

std::string LordDetailConfigProvider::GetAttributeEffectValue(const Line& row) {
    // Normal attributes return early: they get neither a server figure nor a sign.
    if (row.IsNormalAttriubte()) {
        const auto value = PlayerPowerCtrl::FindAttribute(row.SingleEffectId(), mParentSystem.PlayerInfo);
        return FormatValue(row, static_cast<double>(value.value_or(0)));
    }
    std::string text = ClientText(row);
    // The figures are keyed by the row id as text, since the reply sends its ids as strings.
    if (const auto figure = mServerFigures.find(std::to_string(row.Id)); figure != mServerFigures.end()) {
        const std::string told = ServerText(row, figure->second);
        // Compared before the sign is added, while both texts have the same form.
        NoteDifference(row, text, told);
        text = told;
    }
    if (text == noValue || row.Buff == EnumLordDetailsBuffType::None) return text;
    // With Decrease "12.5%" becomes "-12.5%", with any other type of buff "+12.5%".
    return (row.Buff == EnumLordDetailsBuffType::Decrease ? "-" : "+") + text;
}

void LordDetailConfigProvider::GetLordDetailData(Callback<> onDone) {
    // Cleared when asking, not when the reply comes, so figures from an earlier request can't pass
    // for new ones in the meantime. The differences go too, as they were made with those figures.
    mServerFigures.clear();
    mDifferences.Clear();
    const auto onReply = [this, onDone](const SFSObject& reply) {
        // A reply without this key ends here, and onDone isn't called.
        if (!reply.ContainsKey("ea")) return;
        // Our game server sends an empty list: the page then shows the client's own values.
        for (const SFSObject& figure : reply.GetSFSArray("ea").Objects())
            mServerFigures[figure.EnsureGetUtfString("id")] = figure.EnsureGetFloat("ev");
        onDone();
    };
    Command("get.lord.effect").Send({this, onReply});
}

// Decimals don't count.
void LordDetailConfigProvider::NoteDifference(const Line& row, const std::string& client, const std::string& server) {
    const auto holds = [](const std::string& a, const std::string& b) {
        // Cuts b at its decimal point and looks for the rest in a; without a point the whole text
        // is used. "12.5%" and "12.7%" agree, because "12" is in both.
        return a.find(b.substr(0, b.find('.'))) != a.npos;
    };
    // Both directions are tried because only the second text is cut. For "12.3%" and "12%" the
    // first search looks for "12%" and fails, the second looks for "12" and succeeds.
    if (holds(client, server) || holds(server, client)) return;
    const std::string label = Lang::GetString(row.Name);
    // Keyed by label, so building the list again replaces a line instead of adding it twice. Rows
    // that share a name share one entry, and the last one stays.
    mDifferences[label] = Format("{0} : {1} : {2} ; {3} \n ", row.Id, label, client, server);
}

std::string LordDetailConfigProvider::GetDiffValueDebugStr() const {
    std::string lines;
    for (const auto& [label, line] : mDifferences) lines += line;
    if (lines.empty()) lines = "各加成数值完全相同";         // all values agree
    // Without figures nothing was compared and no difference noted, so this text has to replace
    // the one that says all values agree.
    if (mServerFigures.empty()) lines = "后端没有下发数据";  // no data from the server
    return lines + "\n\n[按钮只在测试环境下显示]";           // this button shows in test builds only
}
