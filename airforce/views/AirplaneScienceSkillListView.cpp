/*
 * Lists the skills that a player can activate in two tabs, with the chosen skill's details and a
 * button to use it. Rows hold only an id and a kind. ActiveSkillState looks up the research or
 * talent model anew whenever a row or the details are drawn, so the timer's redraw each second
 * moves the countdowns without a cache. ShowTab builds and sorts the rows and drops the selection;
 * Refresh redraws the same rows. UseSelected reads the state once more before it sends the command
 * for that kind of skill.
 */
#include "airforce/views/AirplaneScienceSkillListView.h"

#include "airforce/views/PlaneViewParts.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroSpecializedSkillEffectProvider.h"

namespace {

using ActiveSkillRow = AirplaneScienceSkillListDataModel;

// Offices strengthen these skills of planes, and shorten their cooldowns. No office effects exist for other planes.
// Live tables may have these skills; those in content/ don't, so this changes nothing there.
constexpr struct OfficeBonus {
    int32_t SkillId;
    AttributeType Effect, Cooldown;
} officeBonuses[] = {
    {1832300, AttributeType::OFFICE_ADD_EFFECT_PLANE_2, AttributeType::OFFICE_REDUCE_CD_PLANE_2},
    {1842300, AttributeType::OFFICE_ADD_EFFECT_PLANE_4, AttributeType::OFFICE_REDUCE_CD_PLANE_4},
    {1851900, AttributeType::OFFICE_ADD_EFFECT_PLANE_5, AttributeType::OFFICE_REDUCE_CD_PLANE_5},
    {1861800, AttributeType::OFFICE_ADD_EFFECT_PLANE_6, AttributeType::OFFICE_REDUCE_CD_PLANE_6},
    {1871800, AttributeType::OFFICE_ADD_EFFECT_PLANE_7, AttributeType::OFFICE_REDUCE_CD_PLANE_7},
    {1881800, AttributeType::OFFICE_ADD_EFFECT_PLANE_8, AttributeType::OFFICE_REDUCE_CD_PLANE_8},
};

// The pointer to member picks the column, so one lookup serves both strength and cooldown. A skill
// without an entry in the table gets its value back unchanged.
template <class T>
T WithOffice(int32_t skillId, AttributeType OfficeBonus::* attribute, T value) {
    const auto bonus = std::ranges::find(officeBonuses, skillId, &OfficeBonus::SkillId);
    return bonus == std::end(officeBonuses) ? value
                                            : Systems().BuffComputation()->GetAttributeValue(bonus->*attribute, value);
}

// The base value is the part of Para2 before the first '|': "12.5|3" gives 12.5. Without a '|',
// find returns npos and substr takes the whole text.
float ValueOfSkill(const AfScienceModel& skill) {
    constexpr int32_t conquerorsSkill = 1861800;  // its value is that of the whole plane
    float value = NumberOrZero<float>(skill.Para2.substr(0, skill.Para2.find('|')));
    if (skill.ItemId == conquerorsSkill) {
        // Here Para2 is overridden by the plane's own effect, or by 0 if there is no info for that
        // plane. The office effect is still applied to the result.
        const auto plane =
            PlaneViews::Air().AirplaneCtl().GetAirplaneInfo(static_cast<int32_t>(EnumPlaneType::Conqueror));
        value = plane ? PlaneEffects::GetAirplaneEffect(*plane)[GameEffect::ADD_RESTRAIN_PER_TROOP] : 0;
    }
    return WithOffice(skill.ItemId, &OfficeBonus::Effect, value);
}

const auto& HeroTalents() { return Systems().Hero()->SpecSkillEffectProvider.DictHeroTalentSkillInfo; }

// The current state of a skill of either kind.
struct ActiveSkillState {
    // An id that is found in neither model leaves these defaults: locked, with empty texts.
    // ShowSelected relies on this when nothing is chosen.
    std::string Icon, Name, Description, Value, HowToUnlock;
    bool Unlock = false, IsWorking = false;
    // The last two are seconds from now and turn negative once the end has passed: an end at 1000
    // read at 1030 gives -30. Test them with > 0, not != 0.
    int32_t Cd = 0, CooldownLeft = 0, EffectLeft = 0;
    int32_t UsesLeft = 0;  // -1: any number
    bool HasTimeLimit = true;

    // The row's flag decides which collection the id is looked up in, so an id must always travel
    // with its kind.
    explicit ActiveSkillState(ActiveSkillRow row) {
        if (!row.IsAirplaneSkill) {
            if (const auto talent = HeroTalents().Get(row.ItemId)) TakeTalent(*talent);
        } else if (const auto skill = PlaneViews::AirResearch().GetAfScienceModelById(row.ItemId)) {
            TakeResearch(*skill);
        }
    }

    // The order of the tests matters. A locked skill tells how to get it, and an idle one is
    // silent while it cools. A working one with 3 uses and 60 seconds left shows both; with an
    // EEndTime of -1 it shows just the uses.
    std::string EffectText() const {
        if (!Unlock) return HowToUnlock;
        if (!IsWorking) return CooldownLeft > 0 ? "" : Lang::GetString("airforce_skill_not_working");
        const std::string uses = Lang::GetString("airforce_skill_left_count", UsesLeft);
        const std::string time =
            Lang::GetString("airforce_skill_left_time", TimeHelper::GetFullTimeStringBySeconds(EffectLeft));
        if (UsesLeft == -1) return time;
        return HasTimeLimit ? uses + "  " + time : uses;
    }

    // A skill can work and cool at the same time, so callers that want to treat a working skill
    // differently must test IsWorking first, as StatusText does.
    bool IsCooling() const { return Unlock && CooldownLeft > 0; }
    std::string StatusText() const {
        if (IsWorking) return Lang::GetString(164892);  // "Active"
        return IsCooling() ? Lang::GetString(Lang::CoolingDown) : "";
    }

private:
    void TakeTalent(const HeroTalentSkillInfoModel& talent) {
        TakeTimes(talent);
        Icon = talent.Config.Skill_Icon;
        Name = Lang::GetString(talent.Config.Name);
        Description = talent.GetTalentDesc();
        if (HeroSources::Switches().TowerDefence_HideHeroSwitch) Value = Lang::GetString("hero_talents_towers");
        // "{0} unlocks this talent."
        HowToUnlock = Lang::GetString(165096, Lang::GetString(Format("HeroName_{0}", talent.Config.Hero)));
    }

    // TakeTimes has to run first, because Unlock decides whether a value is shown. A value of 12.5
    // with the unit "%" reads "12.5%".
    void TakeResearch(const AfScienceModel& skill) {
        TakeTimes(skill);
        Icon = skill.Config->Icon;
        Name = Lang::GetString(skill.Config->Name);
        Description = Lang::GetString(skill.Config->Description);
        if (Unlock)
            Value = Lang::GetString(Lang::Now, Format("{0:F1}{1}", ValueOfSkill(skill), PlaneViews::UnitOf(skill)));
        // Pid is the plane's id as text. Without a config row for it, HowToUnlock stays empty and
        // the locked skill shows no hint.
        if (const auto plane = Air_Force_PlaneConfig::GetDataById(NumberOrZero(skill.Pid)))
            HowToUnlock = Lang::GetString(165095, Lang::GetString(plane->Name));  // "Research it with the {0}."
    }

    // Taking auto lets both models share this code, as they use the same field names. End times
    // are world timestamps in seconds.
    void TakeTimes(const auto& skill) {
        const auto secondsUntil = [](int32_t end) {
            return static_cast<int32_t>(end - TimeHelper::GetWorldTimestampInSec());
        };
        Unlock = skill.Unlock;
        IsWorking = Unlock && skill.IsTakingEffect();
        Cd = skill.Cd;
        CooldownLeft = secondsUntil(skill.CdEndTime);
        EffectLeft = secondsUntil(skill.EEndTime);
        UsesLeft = skill.ELeftNum;
        // An end of -1 means that the effect has no time limit; EffectLeft is then a large
        // negative number and must not be shown as a time.
        HasTimeLimit = skill.EEndTime != -1;
    }
};

class AirplaneScienceSkillListCell : public UIItem {
public:
    void SetData(ActiveSkillRow row, bool isSelected, Callback<> onClick) {
        const ActiveSkillState skill(row);
        // The effect's time goes before the cooldown. With 30 seconds of effect and 300 of
        // cooldown left, the row counts down from 30, then goes on with the cooldown at 270. A
        // working skill without a time limit shows its cooldown at once.
        const int32_t seconds = skill.IsWorking && skill.EffectLeft > 0 ? skill.EffectLeft : skill.CooldownLeft;
        mOnClick = std::move(onClick);
        if (!skill.Icon.empty()) mIcon->SetHotImageId(skill.Icon);
        // A working skill keeps its colours even if its cooldown is already running.
        ImageExtension::SetGrayForUI(mIcon, !skill.Unlock || (skill.IsCooling() && !skill.IsWorking));
        mName->SetText(skill.Name);
        mState->SetText(skill.StatusText());
        mTimeLeft->SetText(skill.Unlock && seconds > 0 ? TimeHelper::GetFullTimeStringBySeconds(seconds) : "");
        mLock->SetActive(!skill.Unlock);
        mWorkingEffect->SetActive(skill.IsWorking);
        mSelectedMark->SetActive(isSelected);
    }

private:
    void OnBind(Binder& node) override {
        node("mScienceSpr", mIcon)("mLblSkillName", mName)("mLblStatus", mState);
        node("mLblTime", mTimeLeft);
        node("mSprLock", mLock)("mNodeActiveEffect", mWorkingEffect)("mSprSelect", mSelectedMark);
        node("", [this] { mOnClick(); });
    }

    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mState, mTimeLeft;
    Ref<Node> mLock, mWorkingEffect, mSelectedMark;
    Callback<> mOnClick;
};

}  // namespace

void AirplaneScienceSkillListView::OnBind(Binder& node) {
    node("Tabs", mTabs)("mInfoList", mSkills);
    node("Details/mLblSkillDesc", mDescription)("Details/mLblSkillValue", mValue);
    node("Details/mLblCoolingTime", mCooldown)("Details/mLblEffectNum", mEffect);
    node("mBtnConfirm", mConfirmButton, &AirplaneScienceSkillListView::UseSelected);
}

// The listener is added after InitTabs, so the first tab is shown by an explicit call. It draws
// what is known now and doesn't wait for the talents requested above. The timer redraws rows but
// adds none; for that, ShowTab must run again.
void AirplaneScienceSkillListView::OnInitializeComponent() {
    Systems().Hero()->HeroDataHandler.SendHeroTalentInfoCommand();
    mTabs->InitTabs({Lang::GetString("airplane_skills_of_planes"), Lang::GetString("airplane_skills_of_heroes")});
    mTabs->onTabChanged.AddListener({this, &AirplaneScienceSkillListView::ShowTab});
    ShowTab(INDEX_TOPTAB_AIRPLANE_SKILL);
    Timer::Every(1, {this, &AirplaneScienceSkillListView::Refresh}).AddTo(Disposables());
}

void AirplaneScienceSkillListView::ShowTab(int32_t tab) {
    std::vector<ActiveSkillRow> rows;
    if (tab == INDEX_TOPTAB_AIRPLANE_SKILL)
        for (int32_t id : PlaneViews::AirResearch().ListActiveSkills) rows.push_back({id, /*IsAirplaneSkill=*/true});
    else
        for (const auto& [id, talent] : HeroTalents()) rows.push_back({id, /*IsAirplaneSkill=*/false});
    // False sorts before true, so unlocked skills come first, then lower ids: unlocked 7 and 9
    // stand before locked 3. The order stays as it is until the next ShowTab, even if a skill is
    // unlocked meanwhile.
    SortByKey(rows, [](ActiveSkillRow row) { return std::pair(!ActiveSkillState(row).Unlock, row.ItemId); });

    // A selection from the other tab must not survive, as rows are matched by id alone below.
    mSelected.reset();
    ShowRows<AirplaneScienceSkillListCell>(
        mSkills, rows, [this](AirplaneScienceSkillListCell& cell, ActiveSkillRow row) {
            // The row is captured by copy, since the tap comes long after this call. Refresh then
            // redraws the rows, which moves the selection mark.
            const auto select = [=, this] {
                mSelected = row;
                Refresh();
            };
            cell.SetData(row, mSelected && mSelected->ItemId == row.ItemId, {this, select});
        });
    ShowSelected();
}

void AirplaneScienceSkillListView::Refresh() {
    mSkills->RefreshDisplay();
    ShowSelected();
}

void AirplaneScienceSkillListView::ShowSelected() {
    constexpr ActiveSkillRow none{0, /*IsAirplaneSkill=*/true};  // its state is empty
    const ActiveSkillState skill(mSelected.value_or(none));
    mDescription->SetText(mSelected ? skill.Description : Lang::GetString(164896));  // "Choose a skill."
    mValue->SetText(skill.Value);
    // "Cooldown: {0}"
    mCooldown->SetText(
        skill.Unlock && skill.Cd > 0 ? Lang::GetString(105459, TimeHelper::GetFullTimeStringBySeconds(skill.Cd)) : "");
    mEffect->SetText(skill.EffectText());
    // With no selection the state is locked, so the button is off as well.
    mConfirmButton->SetInteractable(skill.Unlock && !skill.IsWorking && skill.CooldownLeft <= 0);
}

void AirplaneScienceSkillListView::UseSelected() {
    if (!mSelected) return;
    const auto [id, isOfPlane] = *mSelected;
    const int32_t wait = WithOffice(id, &OfficeBonus::Cooldown, ActiveSkillState(*mSelected).CooldownLeft);
    const Callback<> onUsed(this, &AirplaneScienceSkillListView::Refresh);
    if (wait > 0)  // the button may be a second behind
        PlaneViews::Tell("airforce_skill_do_use_error_cd", TimeHelper::GetFullTimeStringBySeconds(wait));
    else if (isOfPlane)
        PlaneViews::Air().CommandControl.SendAirforceUseActiveSkillCommand(std::to_string(id), onUsed);
    else if (const auto talent = HeroTalents().Get(id))
        Systems().Hero()->HeroDataHandler.SendHeroTalentActiveCommand(NumberOrZero(talent->SpecId), onUsed);
}
