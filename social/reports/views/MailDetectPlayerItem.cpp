// What a scout saw: the place, its stores, its defenders and their bonuses.

#include <algorithm>

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "alliance/cooperation/AllianceScienceDataProvider.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/combat/ArmsTables.h"
#include "config/combat/ArmsViewTables.h"
#include "config/combat/MonsterTables.h"
#include "engine/core/Sort.h"
#include "engine/math/Round.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "player/config/DataConfigModel.h"
#include "social/mail/MailDataProvider.h"
#include "social/mail/ReportEquipment.h"
#include "social/mail/views/MailContentItems.h"
#include "social/reports/views/ReportItems.h"
#include "social/reports/views/ReportRows.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Mail {

namespace {

using enum EnumTileType;

// Turns one scout report into a column of blocks under mBlocks. SetData stores the report in
// mReport, which the Show and Add methods read, and then calls them one after another; the order
// of those calls is the order of the blocks. Lists become a title with rows made by AddRows, while
// heroes, plane equipment and tactics get a ReportBonusItem. What several heroes or pieces give is
// merged first, by AddSkills or EffectsOfEquipment, so that a bonus has one row and not one for
// each source. The army and trap lists are sorted inside the report itself, just before they are
// shown.
const ItemSwitchModel& Switches() { return Tuning().Switch.ItemSwitch; }

// Effects of defenders at home grow with their number; their value is the number of troops in a step.
double TroopStepPercent(GameEffect effect, double troopsOfAStep, double troops) {
    constexpr double maxPercent = 200;
    // Parts of a step count too, as the division is one of doubles. With 5000 troops in a step and
    // 20000 defenders there are 4 steps: 80% for IN_HOME_ATTACK_EFFECT, 40% for the others. The
    // cap is reached after 10 steps or 20.
    const double percentOfAStep = effect == GameEffect::IN_HOME_ATTACK_EFFECT ? 20 : 10;
    // A step of 0 troops gives the full 200% and is tested first, so nothing is divided by zero.
    return troopsOfAStep == 0 ? maxPercent : std::min(maxPercent, troops / troopsOfAStep * percentOfAStep);
}

// Cards of what was seen, and below them what it all gives.
class ReportBonusItem : public UIItem {
public:
    void SetTitle(const std::string& title) { mTitle->SetText(title); }
    // The card node is switched on here and nowhere else in this class, so a panel with rows
    // alone, such as one of tactics, leaves it as the template has it. A plain card is drawn as an
    // icon without a border.
    void AddCard(const Ref<ItemPresenterInfo>& thing, bool isPlain = false) {
        mCards->SetActive(true);
        const auto card = AddSubitemToNode<ItemPresenter>(mCards);
        card->SetContext(thing, isPlain ? EnumPresenterStyle::NoBorderIconOnlyStyle : EnumPresenterStyle::NormalStyle);
        card->SetContextScaleSize({100, 100});
    }
    void AddRow(const std::string& name, double percent) {
        const auto row = AddSubitemToNode<MailDetectEffectCell>(mBonuses);
        row->SetData(name, Truncate32(percent));
        // The index runs from 0 within one panel; mRowCount has to grow after it is used, or the
        // first row would get 1.
        row->SetIndex(mRowCount);
        ++mRowCount;
    }

private:
    void OnBind(Binder& node) override { node("Title/mLblTitle", mTitle)("mNodeCards", mCards)("mNodeRows", mBonuses); }

    Ref<StyledText> mTitle;
    Ref<Node> mCards, mBonuses;
    int32_t mRowCount = 0;
};

// Of each kind of skills, the largest counts.
void AddSkills(SkillEffects& largest, const HeroSkill& skills) {
    // The caller passes the same map for hero after hero, so the largest value is found across the
    // whole team. Two heroes with 15 and 20 of one type leave 20, not 35.
    for (const auto& skill : skills.GetNormalSkill()) {
        const HeroOneSkillValue value = skill->SkillValue();
        // A skill holds its value either as an integer or as a float, and IsInt tells which field
        // to read. Both become a double so that they can be compared.
        const double number = value.IsInt ? value.iValue : value.fValue;
        if (number > largest.Get(skill->Type)) largest.Set(skill->Type, number);
    }
}

// What the pieces give together. A series counts once, for as many pieces as there are of it.
EffectValues EffectsOfEquipment(const RefList<AirplaneEquipInfo>& pieces) {
    EffectValues sum;
    // Raw pointers are enough here: the pieces are held by the caller's list, which outlives this
    // map.
    OrderedMap<std::string, std::vector<const AirplaneEquipInfo*>> series;
    for (const Ref<AirplaneEquipInfo>& piece : pieces) {
        // Series are left out in this pass and added below. Otherwise a series of three pieces
        // would be added three times.
        AddEquipmentEffects(sum, *piece, /*withSeries=*/false);
        if (!piece->Config->Serie.empty()) series[std::string(piece->Config->Serie)].push_back(piece.Raw());
    }
    // A series enters the map together with its first piece, so back() has something to return. Of
    // four pieces, three of one series and one of none, this loop makes a single call with the
    // count 3; any member can stand for the series, and the last one does.
    for (const auto& [name, members] : series)
        AddSeriesEffects(sum, *members.back(), static_cast<int32_t>(members.size()));
    return sum;
}

struct Reinforcements {
    int64_t Total = 0;
    bool IsRough = false;
};
Reinforcements ReinforcementsOf(const MailDetectReportInfoModel& report) {
    // The ready total is taken only when no reinforcement is described singly. Otherwise the
    // troops in ReinAboutDetails are added up, and with neither source the result is 0 and not
    // rough.
    if (report.ReinAboutModel && report.ReinDetails.empty())
        return {report.ReinAboutModel->Total, report.ReinAboutModel->About};
    Reinforcements sum;
    // Two groups, one with 100 and 200 troops and one with 50, give 350.
    for (const MailDetectArms& arms : report.ReinAboutDetails)
        for (const MailDetectArmsModel& kind : arms) {
            sum.Total += kind.Num;
            sum.IsRough = kind.About;  // the last one decides
        }
    return sum;
}

}  // namespace

void MailDetectPlayerItem::OnBind(Binder& node) {
    node("mSprPoster", mPoster)("mNodePlayer", mPerson)("mNodeBlocks", mBlocks);
}

void MailDetectPlayerItem::AddTitle(const std::string& caption, const std::string& value) {
    AddSubitemToNode<MailContentTitleItem>(mBlocks)->SetTitle(caption, "", value);
}

// Our game server tells only the troops, traps, resources and research. Live servers may send all of this.
void MailDetectPlayerItem::SetData(const Ref<MailDetectReportInfoModel>& report) {
    mReport = report;
    const EnumTileType place{report->PointType};
    // Other places keep the poster that the template has.
    if (place == Throne || place == Trebuchet || place == AllianceArea) mPoster->SetHotImageId(DarkGroundPoster);
    ShowPlayerInfo();
    if (report->Resource) {
        AddResourceInfo();
        // City defence travels in the resource model, so a report without resources shows neither.
        const MailResourceModel& stock = *report->Resource;
        // "City Defence"
        if (stock.CityDefMax > 0)
            AddTitle(Lang::GetString(113820), CountText(stock.CityDefValue) + "/" + CountText(stock.CityDefMax));
    }
    if (report->AllianceSuperWeaponInfo)
        AddSubitemToNode<MailDetectSuperWeaponItem>(mBlocks)->SetSuperWeapon(*report->AllianceSuperWeaponInfo);
    if (place == AllianceArea && report->SuppliesNum > 0)
        AddTitle(Lang::GetString("corps_command_plunder_supplies"), CountText(report->SuppliesNum));
    if (place == AllianceArea && report->PartsNum > 0)
        AddTitle(Lang::GetString("corps_command_plunder_parts"), CountText(report->PartsNum));
    AddArmyInfo();
    AddAllianceHelpInfo();
    AddFortsInfo();
    AddLevels("newcity_building_category_2_22", report->Sciences);  // "Technology"
    AddHeroEffect();
    AddAirforceEffect();
    AddEffects("weapon_design_btn_name1", report->WeaponDesigns);  // "Weapons"
    AddSoldierStrengthInfo();
    AddEffects("city_office_text", report->Officer);
    AddEffects("crazy_robot", report->Robots);
    AddEffects("161511", report->Skins);  // "City skins"
}

void MailDetectPlayerItem::ShowPlayerInfo() {
    const MailDetectReportInfoModel& report = *mReport;
    const EnumTileType place{report.PointType};
    const int32_t profession = report.MailUserInfo ? report.MailUserInfo->Profession : 0;
    // A profession of 0, which also stands for a report without MailUserInfo, leaves the second
    // text empty.
    mPerson->Show(TargetName(),
                  profession > 0 ? Lang::Labelled(Lang::GetString("profession"),
                                                  Lang::GetString("agent_name_" + std::to_string(profession)))
                                 : "",
                  report.PointId, report.ServerId);
    // The head is set first, for every report. The pictures of special places come after it, so
    // that they are what remains.
    mPerson->ShowHead(report.FromUid, report.PicVer);
    // With NoDef at 1 and no level the method ends here, and even a special place keeps the head.
    if (report.NoDef == 1 && report.Level <= 0) return;
    if (place == AllianceArea) mPerson->ShowPicture("territory_building_lv0");
    if (place == Banner) mPerson->ShowPicture("territory_tower0");
    if (place == AllianceWeapon) mPerson->ShowPicture("alliance_super_weapon");
    // Uid is text and is parsed to find the row. When there is no such row, the head stays.
    if (place == NpcComing)  // such a report has the visitor's row as its own id
        if (const auto row = Npc_ComingConfig::EnsureGetMonsterConfigById(TypeExtension::ToInt(report.Uid)))
            mPerson->ShowPicture(std::string(row->Icon));
}

std::string MailDetectPlayerItem::TargetName() const {
    const MailDetectReportInfoModel& report = *mReport;
    // The report's own Abbr goes first; the one in MailUserInfo is asked only when that is empty.
    const std::string alliance = report.Abbr.empty() && report.MailUserInfo ? report.MailUserInfo->Abbr : report.Abbr;
    std::string name = report.Name.empty() ? report.Title : report.Name;  // the place's own, where nobody holds it
    // These three kinds of place override whatever name was found above, while the alliance is
    // still put with it.
    switch (EnumTileType{report.PointType}) {
        case AllianceWeapon: name = Lang::GetString(Lang::SuperWeapon); break;
        case Banner: name = Lang::GetString(115534); break;  // "Banner"
        // The number of a fortress starts at 1, so a Count of 0 is shown as 1.
        case AllianceArea: name = Lang::GetString(Lang::FortressOf, std::max(report.Count, 1)); break;
        default: break;
    }
    return WorldMapSpec::GetFormattedPlayerNameFlat(alliance, name);
}

// What can be taken: in the stores, and still in the fields.
void MailDetectPlayerItem::AddResourceInfo() {
    const MailDetectReportInfoModel& report = *mReport;
    // A copy, because sand coins have a field of their own and are appended as one more row; the
    // report must not grow each time it is shown. The caller has checked that Resource is there.
    std::vector<MailDetectResourceModel> stocks = report.Resource->ListResource;
    if (report.SandCoin > 0) stocks.push_back({EnumRewardType::R_SandCoin, report.SandCoin});
    AddTitle(Lang::GetString(114126), Lang::GetString(114127));  // "Resources", "Loot per attack + in the fields"
    const auto show = [](MailDetectRewardPreviewCell& row, const MailDetectResourceModel& stock) {
        row.SetData(RewardItemFactory::CreateRewardItem(stock.Type, stock.NotCollected, ""),
                    CountText(stock.NotCollected), /*hasFrame=*/false);
        // This is the part before the plus sign: the stores, with the fields' amount in the other
        // text. Stores below 1 give a dash instead of a zero and a plus.
        row.SetNum2Text(stock.Value >= 1 ? CountText(stock.Value) + " +" : "-");
    };
    AddRows<MailDetectRewardPreviewCell>(*this, mBlocks, stocks, show);
}

// ---- who defends it ----

void MailDetectPlayerItem::AddArms(const MailDetectArms& arms, bool isRough) {
    const auto show = [isRough](MailDetectArmyCell& row, const MailDetectArmsModel& kind) {
        row.SetData(kind, isRough);
    };
    AddRows<MailDetectArmyCell>(*this, mBlocks, arms, show);
}

void MailDetectPlayerItem::AddArmyInfo() {
    // Not const, since SortArmsList reorders the report's own list. It has to run before AddArms
    // below, which shows the list as it stands.
    MailDetectReportInfoModel& report = *mReport;
    // Without a Defence there is not even a title, unlike the reinforcements, whose title is added
    // even for 0.
    if (!report.Defence) return;
    const EnumTileType place{report.PointType};
    if (place == NpcComing) AddTitle(Lang::GetString(161102), CountText(report.Defence->Fight));  // "Their power"
    // A banner ends here: a fixed text in place of a number, and no list of troops.
    if (place == Banner) return AddTitle(Lang::GetString(105530), "~0");                          // "Defenders"
    report.SortArmsList();
    AddTitle(Lang::GetString(105530), CountText(report.Defence->Total, report.Defence->About));  // "Defenders"
    AddArms(report.Defence->Arms, report.Defence->About);
    if (place == AllianceArea && report.DefenceNpc > 0)
        AddTitle(Lang::GetString("corps_command_defence_npc"), CountText(report.DefenceNpc));
}

void MailDetectPlayerItem::AddAllianceHelpInfo() {
    const MailDetectReportInfoModel& report = *mReport;
    const auto [total, isRough] = ReinforcementsOf(report);
    AddTitle(Lang::GetString(105531), CountText(total, isRough));  // "Reinforcements"
    // The two lists belong together by index: ReinDetails[i] is the row of one helper,
    // ReinAboutDetails[i] the troops under it. The second list may be shorter, hence the test;
    // with two helpers and one list of troops, the second helper has a row and no troops. When
    // only a total was told, the loop does nothing.
    for (size_t i = 0; i < report.ReinDetails.size(); ++i) {
        AddSubitemToNode<MailDetectArmyCell>(mBlocks)->SetData(*report.ReinDetails[i]);
        if (i < report.ReinAboutDetails.size()) AddArms(report.ReinAboutDetails[i], isRough);
    }
}

void MailDetectPlayerItem::AddFortsInfo() {
    MailDetectReportInfoModel& report = *mReport;
    if (!report.Fort) return;
    // Sorts in place, as with the army, and so before the rows are made.
    report.SortFortList();
    AddTitle(Lang::GetString(160647), CountText(report.Fort->Total, report.Fort->About));  // "Traps"
    const auto show = [&](MailDetectEffectCell& row, const MailDetectArmsModel& fort) {
        // A trap whose id is not in the table still gets its row, with an empty name. A count that
        // isn't above 0 is left blank.
        const auto kind = ArmsConfig::GetDataById(fort.Id);
        row.SetData(kind ? Lang::GetString(kind->Name) : "",
                    fort.Num > 0 ? CountText(fort.Num, report.Fort->About) : "");
    };
    AddRows<MailDetectEffectCell>(*this, mBlocks, report.Fort->Forts, show);
}

// ---- bonuses ----

template <class LEVEL>
void MailDetectPlayerItem::AddLevels(const char* title, const std::vector<LEVEL>& levels) {
    // Shared by research and strengthening, so MailScienceInfoCell::SetData must accept both kinds
    // of LEVEL. An empty list gets no title either.
    if (levels.empty()) return;
    AddTitle(Lang::GetString(title));
    AddRows<MailScienceInfoCell>(*this, mBlocks, levels,
                                 [](MailScienceInfoCell& row, const LEVEL& level) { row.SetData(level); });
}

void MailDetectPlayerItem::AddSoldierStrengthInfo() {
    // Sorted as a copy, so the report keeps its order.
    std::vector<MailSoldierStrengthModel> strengths = mReport->SoldierStrength;
    const auto kindOf = [](const MailSoldierStrengthModel& strength) {
        const auto row = Strengthmodelrelationships::GetLineData(strength.Id);
        // 0 means that the table has no row for this id.
        return row ? static_cast<int32_t>(row->Strengthmodelrelationships_Relationshiptype_Mask) : 0;
    };
    SortBy(strengths, [&](const MailSoldierStrengthModel& a, const MailSoldierStrengthModel& b) {
        const int32_t kindA = kindOf(a), kindB = kindOf(b);
        return kindA != 0 && kindB != 0 ? kindB - kindA : b.Id - a.Id;
    });
    AddLevels("packgifdes254", strengths);  // "Strengthening"
}

void MailDetectPlayerItem::AddHeroEffect() {
    const std::vector<MailDetectHeroModel>& heroes = mReport->Heros;
    // The switch hides the cards and the skills together, as both stand in one panel.
    if (Switches().TowerDefence_HideHeroSwitch || heroes.empty()) return;
    const auto panel = AddSubitemToNode<ReportBonusItem>(mBlocks);
    panel->SetTitle(Lang::GetString("report_heroes"));
    SkillEffects largest;
    for (const MailDetectHeroModel& hero : heroes) {
        const Ref<HeroCardInfo> card = MailDataProvider::CreateHeroCardInfo(hero);
        panel->AddCard(card, !hero.ShowRank);
        // A hero without skills keeps the card and adds nothing to the rows.
        if (card->Skill) AddSkills(largest, *card->Skill);
    }
    // Rows come only after the last hero, when the largest values are final.
    for (const auto& [type, value] : largest) panel->AddRow(HeroSkillSpec::GetSkillName(type), value);
}

void MailDetectPlayerItem::AddAirforceEffect() {
    if (Switches().TowerDefence_HideAirforceSwitch) return;
    if (!mReport->AirForceEquips.empty()) AddPlaneEquipment();
    if (mReport->AirForceTactics) AddPlaneTactics();
}

void MailDetectPlayerItem::AddPlaneEquipment() {
    const MailDetectReportInfoModel& report = *mReport;
    const auto panel = AddSubitemToNode<ReportBonusItem>(mBlocks);
    panel->SetTitle(Lang::GetString("report_plane_equipment"));
    for (const Ref<AirplaneEquipInfo>& piece : report.AirForceEquips) panel->AddCard(piece);
    // Only the defenders themselves are counted, not the reinforcements. Without a Defence the
    // number is 0, and so is the percentage of an effect with a step above 0.
    const double defenders = report.Defence ? report.Defence->Total : 0;
    // The value of a step effect is a number of troops and would be nonsense as a percentage, so
    // it is converted here, once the pieces have been summed. Other values are percentages
    // already.
    for (const auto& [effect, value] : EffectsOfEquipment(report.AirForceEquips))
        panel->AddRow(EffectName(effect),
                      AirforceSpec::IsTroopStepEffect(effect) ? TroopStepPercent(effect, value, defenders) : value);
}

void MailDetectPlayerItem::AddPlaneTactics() {
    const MailAirForceTacticsModel& tactics = *mReport->AirForceTactics;
    // The first pair is spelled out because it gives the list its type; the second is then built
    // from bare braces. This works as long as Sciences and Tetris have the same type. Pointers
    // spare copying them.
    for (const auto& [title, bonuses] :
         {std::pair("airforce_tech_title", &tactics.Sciences), {"airplane_plugin", &tactics.Tetris}}) {
        if (bonuses->IsEmpty()) continue;
        const auto panel = AddSubitemToNode<ReportBonusItem>(mBlocks);
        panel->SetTitle(Lang::GetString(title));
        // These bonuses bring their own description, so EffectName isn't needed.
        for (const auto& [effect, bonus] : *bonuses) panel->AddRow(bonus.EffectDesc, bonus.EffectValue);
    }
}

void MailDetectPlayerItem::AddEffects(const char* title, const MailDetectEffects& effects) {
    MailDetectEffects shown;
    // Filtered before the title is added, so that effects which don't matter in battle can't leave
    // a title with nothing under it.
    std::ranges::copy_if(effects, std::back_inserter(shown), &MailDetectEffectModel::IsBattleEffect);
    if (shown.empty()) return;
    // The highest id comes first, and effects with equal ids keep the report's order: 3, 7, 7
    // becomes 7, 7, 3.
    std::ranges::stable_sort(shown, std::greater(), &MailDetectEffectModel::Id);
    AddTitle(Lang::GetString(title));
    const auto show = [](MailDetectEffectCell& row, const MailDetectEffectModel& effect) {
        row.SetData(effect.Name, effect.DisplayValue);
    };
    AddRows<MailDetectEffectCell>(*this, mBlocks, shown, show);
}

}  // namespace Mail
