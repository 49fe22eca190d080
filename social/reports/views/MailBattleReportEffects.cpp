// The bonuses of both sides in the report of a battle: a panel for each kind.

#include "airforce/core/AirplaneInfo.h"
#include "airforce/views/AirplaneInfoViews.h"
#include "alliance/cooperation/AllianceScienceDataProvider.h"
#include "alliance/war/territory/TerritoryViews.h"
#include "app/specs/GameHelpSpec.h"
#include "config/combat/ArmsTables.h"
#include "heroes/core/HeroCardInfo.h"
#include "social/mail/MailDataProvider.h"
#include "social/reports/views/BattleComparison.h"
#include "social/reports/views/MailBattleReportView.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"
#include "worldmap/TileType.h"

namespace Mail {

namespace {

using enum EnumMailType;
using enum EnumReportSection;

// Types without a case of their own share OtherEffect. ShowCommonEffects empties the section of
// its type before filling it, so of two types with the same section the later one would wipe out
// the earlier one's panel.
EnumReportSection SectionOf(EnumMailEffectType type) {
    using enum EnumMailEffectType;
    switch (type) {
        case HERO_OFFICE: return CommandEffect;
        case AIRFORCE: return AirforceEffect;
        case SCIENCE: return ScienceEffect;
        case HEIGHTEN: return HeightenEffect;
        case ROBOT: return RobotEffect;
        case PROFESSION: return ProfessionEffect;
        case FLAG: return FlagEffect;
        case FOUR_KINGDOMS: return FourKingdomsEffect;
        case HERO_SPECIALIZE: return HeroTalentEffect;
        case TROOP_DESIGN: return WeaponEffect;
        case BIGBOOK: return BigBookEffect;
        default: return OtherEffect;
    }
}

// A picture that says more when it is pressed: a skill of troops, an alliance's weapon.
class ReportIconItem : public UIItem {
public:
    Callback<> OnClicked;
    void SetIcon(std::string_view icon) { mIcon->SetHotImageId(std::string(icon)); }
    void SetDetail(const std::string& text) {
        mDetail = text;
        mDetailButton->SetActive(true);
    }

private:
    void OnBind(Binder& node) override {
        // OnClicked is looked up at the press, not here, so the owner can assign it after the item
        // has been added.
        node("mSprIcon", mIcon, [this] { OnClicked(); });
        node("mBtnDetail", mDetailButton, [this] { GameHelpSpec::ShowHelpTips(mDetail); });
    }
    std::string mDetail;
    Ref<UIHotImage> mIcon;
    Ref<Node> mDetailButton;
};

void AddTrainings(MailBattleReportEffectItem& panel, bool isLeft, const std::vector<int32_t>& skills) {
    const Ptr<Node> things = panel.Things(isLeft);
    for (const int32_t id : skills) {
        const auto row = Special_Train_SkillConfig::GetDataById(id);
        // An id without a row in the table gets no icon.
        if (!row) continue;
        const auto icon = panel.AddSubitemToNode<ReportIconItem>(things);
        icon->SetIcon(row->Icon);
        icon->OnClicked = [row] {
            // The card needs both a name and a picture. If either is missing, a press on the icon
            // does nothing.
            if (const std::string name = TrainingName(row->Id); !name.empty() && !row->Icon.empty())
                UIManager::CreateSimpleCardAlert(name, TrainingDescription(row->Id), std::string(row->Icon),
                                                 /*hideCardBG=*/true);
        };
    }
}

void AddWeapons(MailBattleReportEffectItem& panel, bool isLeft, const MailBattleSide& side) {
    // The text for "none" stands only where a side has neither kind of effect. Otherwise the icons
    // follow in one line of things, the buffs before the debuffs.
    const bool hasNone = side.WeaponBuff.empty() && side.WeaponDebuff.empty();
    const Ptr<Node> things = panel.Things(isLeft, hasNone ? Lang::GetString("report_none") : "");
    for (const auto* effects : {&side.WeaponBuff, &side.WeaponDebuff})
        for (const Ref<AllianceScienceModel>& weapon : *effects) {
            if (!weapon->Config) continue;
            const auto icon = panel.AddSubitemToNode<ReportIconItem>(things);
            icon->SetIcon(weapon->Config->Icon);
            // The handler holds its own Ref to the weapon, so it doesn't depend on the loop
            // variable.
            icon->OnClicked = [weapon] { AllianceWeaponInfoView::Open(weapon); };
        }
}

// Null means that the side has no player to show and brings the text for "none". An empty list
// leaves the place blank without that text.
void AddHeroes(MailBattleReportEffectItem& panel, bool isLeft, const std::vector<MailHeroModel>* heroes) {
    const Ptr<Node> things = panel.Things(isLeft, heroes ? "" : Lang::GetString("report_none"));
    // The conditional yields a temporary copy of the list, which lives until the loop ends.
    // Nothing may keep a reference to a hero beyond that.
    for (const MailHeroModel& hero : heroes ? *heroes : std::vector<MailHeroModel>()) {
        const auto card = panel.AddSubitemToNode<ItemPresenter>(things);
        card->SetContext(MailDataProvider::CreateHeroCardInfo(hero));
        card->SetContextScaleSize({80, 80});
    }
}

}  // namespace

// Empties the section before adding, so a second call replaces the panel instead of putting
// another one below it.
Ref<MailBattleReportEffectItem> MailBattleReportView::AddPanel(Section section, const std::string& title) {
    const auto panel = AddSubitemToNode<MailBattleReportEffectItem>(Cleared(section));
    panel->SetTitle(title);
    return panel;
}

// Runs when a report is shown and again after each new choice of a player. A step whose panel may
// be missing the second time must therefore empty its section itself, even if it then adds
// nothing.
void MailBattleReportView::ShowEffects() {
    using enum EnumMailEffectType;
    ShowHeroEffects();
    ShowAwakenedSkills();
    for (const EnumMailEffectType type : {HERO_SPECIALIZE, AIRFORCE, SCIENCE, HEIGHTEN, TROOP_DESIGN, HERO_OFFICE,
                                          ROBOT, PROFESSION, FLAG, FOUR_KINGDOMS, BIGBOOK, OTHER})
        ShowCommonEffects(type);
    ShowTraining();
    ShowAllianceScience();
}

void MailBattleReportView::ShowHeroEffects() {
    const MailBattleReportInfoModel& report = *mReport;
    // Leaves the section as RefreshSections has emptied it, so HideEmptySections hides it. The
    // name doesn't depend on the chosen players, hence no old panel can be left here.
    if (report.Atk.User.Name == Raiders) return;
    const auto panel = AddPanel(HeroEffect, Lang::GetString("report_heroes"));
    if (report.Type == MAIL_LADDER || report.BattleType == EnumMailBattleType::NPC_COMING)
        ShowHeroesOfSides(*panel);
    else
        ShowHeroesOfPlayers(*panel);
}

// The reports of the ladder and of visitors tell of heroes by sides, all others by players.
void MailBattleReportView::ShowHeroesOfSides(MailBattleReportEffectItem& panel) {
    const MailBattleReportInfoModel& report = *mReport;
    const bool areVisitors = report.BattleType == EnumMailBattleType::NPC_COMING;
    const auto place = areVisitors ? EnumTileType::NpcComing : EnumTileType::City;
    // Both sets are kept by attacker and defender until the end, because the skills added below
    // belong to the attacker and not to the reader.
    SkillEffects attackers = report.GetHeroEffectLadder(report.Atk, place);
    const SkillEffects defenders = report.GetHeroEffectLadder(report.Def, place);
    // The skills in the report itself are the attacker's.
    for (const auto& [type, value] : report.DictHeroSkillEffect)
        if (!attackers.Has(type)) attackers.Set(type, value);
    // Side has already turned the sides to the reader's view, while the two sets of skills still
    // have to be swapped by IsAtk. If the reader defended, the defender's skills go to the left.
    AddHeroes(panel, /*isLeft=*/true, &report.Side(/*isReaders=*/true).Heroes);
    AddHeroes(panel, /*isLeft=*/false, &report.Side(/*isReaders=*/false).Heroes);
    panel.ShowRows(report.IsAtk ? CompareSkills(&attackers, &defenders) : CompareSkills(&defenders, &attackers));
}

void MailBattleReportView::ShowHeroesOfPlayers(MailBattleReportEffectItem& panel) {
    const MailPlayerInfo *left = mLeftPlayer.Raw(), *right = mRightPlayer.Raw();
    AddHeroes(panel, /*isLeft=*/true, left ? &left->Heros : nullptr);
    AddHeroes(panel, /*isLeft=*/false, right ? &right->Heros : nullptr);
    panel.ShowRows(
        CompareSkills(left ? &left->DictHeroSkillEffect : nullptr, right ? &right->DictHeroSkillEffect : nullptr));
}

void MailBattleReportView::ShowAwakenedSkills() {
    const MailPlayerInfo *left = mLeftPlayer.Raw(), *right = mRightPlayer.Raw();
    const ComparedRows awake =
        CompareSkills(left ? &left->AwakeSkillEffect : nullptr, right ? &right->AwakeSkillEffect : nullptr);
    // AddPanel empties the section too, but it is called only if there are rows. Without this
    // line, choosing players who have no awakened skills would leave the panel of the earlier
    // ones.
    Cleared(HeroAwakeSkillEffect);
    // "Awakened Skills"
    if (!awake.empty()) AddPanel(HeroAwakeSkillEffect, Lang::GetString("awake_27"))->ShowRows(awake);
}

void MailBattleReportView::ShowCommonEffects(EnumMailEffectType type) {
    // Null stands for a side without a player. The section is emptied in any case, before it is
    // known whether there is anything to show.
    const EffectValues *left = EffectsOf(type, /*isLeft=*/true), *right = EffectsOf(type, /*isLeft=*/false);
    Cleared(SectionOf(type));
    const bool hasAny = (left && !left->IsEmpty()) || (right && !right->IsEmpty());
    if (!hasAny) return;
    const ComparedRows rows = CompareEffects(type, left, right, *mReport);
    // Planes count from 0, and -1 means none. A plane on either side opens the panel even when the
    // comparison has given no rows.
    const bool hasPlane =
        type == EnumMailEffectType::AIRFORCE && (PlaneOf(/*isLeft=*/true) >= 0 || PlaneOf(/*isLeft=*/false) >= 0);
    if (rows.empty() && !hasPlane) return;
    const auto panel = AddPanel(SectionOf(type), MailTypeDefines::GetMailEffectTitle(type));
    panel->ShowRows(rows);
    if (hasPlane) ShowPlanes(*panel);
}

// The ladder's reports tell of planes by sides, all others by players.
const EffectValues* MailBattleReportView::EffectsOf(EnumMailEffectType type, bool isLeft) const {
    // Points into the report here, so the result may not outlive mReport. This case never gives
    // null, whereas the one below does when the side has no player.
    if (type == EnumMailEffectType::AIRFORCE && mReport->Type == MAIL_LADDER)
        return &mReport->Side(isLeft).AirforceEquipEffect;
    const Ref<MailPlayerInfo>& player = PlayerOf(isLeft);
    return player ? player->EffectsOf(type) : nullptr;
}

int32_t MailBattleReportView::PlaneOf(bool isLeft) const {
    // The ladder takes the number from the side. Elsewhere a missing player and a player without a
    // plane both give -1.
    if (mReport->Type == MAIL_LADDER) return mReport->Side(isLeft).PlaneId;
    const Ref<MailPlayerInfo>& player = PlayerOf(isLeft);
    return player && player->AirplaneInfo ? player->AirplaneInfo->Config.ID : -1;
}

void MailBattleReportView::ShowPlanes(MailBattleReportEffectItem& panel) {
    for (const bool isLeft : {true, false}) {
        const Ref<MailPlayerInfo>& player = PlayerOf(isLeft);
        const Ref<::AirplaneInfo> plane = player ? player->AirplaneInfo : nullptr;
        // Asked for on both sides before the check, so the place of a side without a plane is set
        // up as well.
        const Ptr<Node> things = panel.Things(isLeft);
        if (PlaneOf(isLeft) < 0) continue;
        const auto icon = panel.AddSubitemToNode<ReportIconItem>(things);
        // Plane 3 gets the picture "airplane_3". The number may come from the side while the
        // details come from the player, so there can be an icon without any details to open; the
        // handler is then left unset.
        icon->SetIcon("airplane_" + std::to_string(PlaneOf(isLeft)));
        icon->SetDetail(Lang::GetString("battle_report_airplane_detail"));
        if (plane) icon->OnClicked = [plane] { OtherAirplaneInfoView::Open(plane); };
    }
}

void MailBattleReportView::ShowTraining() {
    const MailBattleReportInfoModel& report = *mReport;
    const auto skillsOf = [&](const std::string& uid) {
        return GetSpecialTrainSkillList(report.TryGetArmyListByUid(uid));
    };
    // The skills are read by uid from the army lists, so they follow the chosen players. They are
    // found by attacker and defender and turned to left and right only below.
    const std::vector<int32_t> attackers = skillsOf(mAttackerUid), defenders = skillsOf(mDefenderUid);
    Cleared(TroopEffect);
    if (attackers.empty() && defenders.empty()) return;
    const auto panel = AddPanel(TroopEffect, Lang::GetString("report_training"));
    // These refer to the two vectors above and copy nothing.
    const auto &left = report.IsAtk ? attackers : defenders, &right = report.IsAtk ? defenders : attackers;
    AddTrainings(*panel, /*isLeft=*/true, left);
    AddTrainings(*panel, /*isLeft=*/false, right);
    panel->ShowRows(CompareTraining(left, right));
}

void MailBattleReportView::ShowAllianceScience() {
    const MailBattleReportInfoModel& report = *mReport;
    const auto hasWeaponEffects = [](const MailBattleSide& side) {
        return !side.WeaponBuff.empty() || !side.WeaponDebuff.empty();
    };
    Cleared(AllianceScienceEffect);
    // One side with effects is enough for the panel; the other side then says that it has none.
    // This depends on the sides alone, so another choice of players builds the same panel again.
    if (!hasWeaponEffects(report.Atk) && !hasWeaponEffects(report.Def)) return;
    const auto panel = AddPanel(AllianceScienceEffect, Lang::GetString("report_weapons"));
    AddWeapons(*panel, /*isLeft=*/true, report.Side(/*isReaders=*/true));
    AddWeapons(*panel, /*isLeft=*/false, report.Side(/*isReaders=*/false));
}

}  // namespace Mail
