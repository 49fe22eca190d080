/*
 * Builds the skill lists of one hero from the config tables and keeps them in step with the hero's
 * star and the server. OnMade fills the normal skills and, for heroes who can reach enough stars,
 * the specialisation; the battle skills stay empty until OnStarChanaged runs. Server data must set
 * the direction before the levels, because the specialisation list is rebuilt from the direction.
 * An unknown hero gets no lists and no Config, and the getters that read Config then fall back to
 * defaults.
 */
#include "heroes/core/skills/HeroSkill.h"

#include "config/combat/BattleTables.h"
#include "engine/core/Log.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroArmband.h"
#include "heroes/core/growth/HeroSpecializedSkillEffectProvider.h"
#include "heroes/core/skills/HeroSkillSpec.h"

namespace {

// The table is keyed by hero and star together, so a star without a row gives null, which the
// loaders test before use.
Ptr<const Hero_SkillConfigLine> SkillRowOf(const HeroCardInfo& hero, int32_t star) {
    return Hero_SkillConfig::GetDataById(HeroSkillSpec::GetHeroSkillConfigId(hero.Id, star));
}

template <class Skill>
Ptr<Skill> FindSkillById(const RefList<Skill>& skills, int32_t id) {
    const auto found = std::ranges::find_if(skills, [&](const Ref<Skill>& skill) { return skill->Id == id; });
    return found == skills.end() ? nullptr : found->Raw();
}

// Relies on each skill's Config being set; both loaders skip an id without a row before they make
// a skill of it.
template <class Skill>
Ptr<Skill> FindSkillByClass(const RefList<Skill>& skills, SkillClassType skillClass) {
    const auto found =
        std::ranges::find_if(skills, [&](const Ref<Skill>& skill) { return skill->Config->Skill_Class == skillClass; });
    return found == skills.end() ? nullptr : found->Raw();
}

// By the hundreds of the troop's id, from 2070; any other id counts as the last type. Their sprites count from 1.
constexpr ArmyType troopTypes[] = {ArmyType::ARM_INFANTRY, ArmyType::ARM_ARCHER, ArmyType::ARM_CAVALRY,
                                   ArmyType::ARM_BATTERING};

}  // namespace

// The link to the hero is weak because the hero's card owns this object; a counted one would form
// a cycle and keep both alive. The tables are read later, in OnMade.
HeroSkill::HeroSkill(HeroCardInfo& hero, EnumSpecializedSkillDirectiion direction)
    : CurrentSpecSkillDirection(direction), mParentHero(&hero) {}

// Goes from the highest star down, so that each class keeps its best unlocked skill, or else its first one.
void HeroSkill::OnMade() {
    const Ref<HeroCardInfo> hero = Hero();
    // Leaves Config null, so such a hero has troop id -1 and leadership 0.
    if (hero->Config.IsUnknow) return;
    Config = SkillRowOf(*hero, hero->Star());
    SpecSkillQualityConfig = Specialized_Skills_QualityConfig::GetDataById(hero->Config.Q());
    // Has to be settled before LoadSpecSkill at the end, which offers the directions of this
    // group.
    if (hero->Config.Type() == EnumHeroAttrType::Diplomacy)  // players know the type as "Combat"
        SpecSkillDirectionGroup = EnumSkillDirectiionGroup::MilitaryDirection;

    const int32_t maxStar = std::min(hero->GetMaxStar(), HeroConst::UnLockAwakeSkillStar);  // the last that has a row
    for (int32_t star = maxStar; star >= 1; --star) {
        if (const auto row = SkillRowOf(*hero, star))
            LoadNormalSkill(*row);
        else
            CriticalEvent::Trace(CriticalEventType::Error, Format("Can not found skillConfig {0}",
                                                                  HeroSkillSpec::GetHeroSkillConfigId(hero->Id, star)));
    }
    // Asks about the highest star the hero can reach, not the present one; IsUnlockedSpecSkill
    // asks about the present one.
    HasAptitude_SpecialSkill = CanUnlockSpecSkill(maxStar);
    if (HasAptitude_SpecialSkill) LoadSpecSkill();
}

// Expects the rows from the highest star down. Say star 5 brings skill X and star 3 brings Y of
// the same class: if X is unlocked, Y is dropped; if X is still locked, Y takes its place. So a
// class never has two entries, and with all of them locked the one of the lowest star remains.
void HeroSkill::LoadNormalSkill(const Hero_SkillConfigLine& row) {
    for (int32_t id : row.Skill_Id) {
        // The same id may stand in the rows of several stars; it is loaded once.
        if (FindSkillById(mNormalSkills, id)) continue;
        const auto skillRow = Skill_BaseConfig::GetDataById(id);
        if (!skillRow) {
            Log::Error("skillId is null : {0}", id);
            continue;
        }
        const Ref<NormalSkill> ofHigherStar = GetNormalSkill(skillRow->Skill_Class);
        if (ofHigherStar && !ofHigherStar->IsLocked()) continue;
        const Ref<NormalSkill> skill = Make<NormalSkill>(Hero()->Id, id);
        skill->HeroStar = Hero()->Star();
        // Replacing in place keeps the position that the class got from the higher star.
        if (ofHigherStar)
            std::ranges::replace(mNormalSkills, ofHigherStar, skill);
        else
            mNormalSkills.push_back(skill);
        // If several skills are limited, the last one made is remembered, and SetFreeSpeed reaches
        // that one alone.
        if (skill->IsLimited()) mLimitedSkill = skill;
    }
}

// Reads the present star and the next one: star 3 of 5 takes rows 3 and 4, star 5 of 5 just row 5.
// The present star goes first, so its skills win over those of the same class from the next, and
// GetFirstRTSSkill finds them at the front.
void HeroSkill::LoadAllRTSSkill() {
    const Ref<HeroCardInfo> hero = Hero();
    mRtsSkills.clear();
    const int32_t lastStar = std::min(hero->GetMaxStar(), hero->Star() + 1);
    for (int32_t star = hero->Star(); star <= lastStar; ++star) {
        if (const auto row = SkillRowOf(*hero, star)) AddRTSSkills(*row);
    }
}

void HeroSkill::AddRTSSkills(const Hero_SkillConfigLine& row) {
    for (int32_t id : row.Rts_Skill_Id) {
        const auto skillRow = RtsskillstestConfig::GetDataById(id);
        // Here the first skill of a class stays, whether locked or not, unlike in LoadNormalSkill.
        if (!skillRow || GetRTSSkill(skillRow->Skill_Class)) continue;
        const Ref<RTSSkill> skill = mRtsSkills.emplace_back(Make<RTSSkill>(Hero()->Id, id));
        if (skill->IsLimited()) mLimitedSkill = skill;
    }
}

// Without a direction the hero has no special skills and mDirections lists the choices of the
// group; with one, mDirections holds just that direction and its skills are made anew. Levels set
// earlier are lost with the old objects, so they have to be set again afterwards. A direction
// unknown to the provider leaves both lists empty.
void HeroSkill::LoadSpecSkill() {
    HeroSpecializedSkillEffectProvider& provider = HeroSources::Heroes().SpecSkillEffectProvider;
    mSpecialSkills.clear();
    mDirections.clear();
    if (!IsActiviedSpecSkillDirection()) {
        mDirections = provider.GetDirectionsByGroup(SpecSkillDirectionGroup);
    } else if (const Ptr<SpecializedSkillDirection> direction = provider.GetSkillDirection(CurrentSpecSkillDirection)) {
        mDirections.push_back(direction);
        for (int32_t id : direction->GetSkillIds())
            mSpecialSkills.push_back(Make<SpecializedSkill>(id, Hero()->RankLevel(), SpecSkillQualityConfig));
    }
}

void HeroSkill::PareSkillFromServer(const SFSObject& data) {
    if (Hero()->Config.IsUnknow) return;
    data.Read("sType", CurrentSpecSkillDirection);
    // Must stand between the two reads: it makes the skills of the direction just read, and the
    // loop below looks them up by id. Levels for ids outside that direction are ignored.
    LoadSpecSkill();
    for (const SFSObject& each : data.GetSFSArray("skill_info").Objects())
        if (const Ptr<SpecializedSkill> skill = GetSpecialSkillById(each.EnsureGetInt("s")))
            skill->SetSkillLv(each.EnsureGetInt("l"));
    // Comes last, so that the power is worked out with the new levels.
    Hero()->SynCalculatePower();
}

void HeroSkill::CopySpecialSkill(Ptr<const HeroSkill> source) {
    if (!source) return;
    // Goes through the skills of this hero, so nothing is added: a skill that the source lacks
    // keeps its level, and the direction is not taken over.
    for (const Ref<SpecializedSkill>& skill : mSpecialSkills)
        if (const Ptr<SpecializedSkill> other = source->GetSpecialSkillById(skill->Id))
            skill->SetSkillLv(other->SkillLv());
}

// The normal skills stay: no present hero gets a better one of the same class with a star.
void HeroSkill::OnStarChanaged() {
    if (Hero()->Config.IsUnknow) return;
    Config = SkillRowOf(*Hero(), Hero()->Star());
    // The reload makes new battle skills, so it has to come before OnDataChanaged, which passes
    // the hero on to them.
    LoadAllRTSSkill();
    OnDataChanaged();
}

void HeroSkill::OnDataChanaged() {
    const Ref<HeroCardInfo> hero = Hero();
    for (const Ref<NormalSkill>& skill : mNormalSkills) skill->OnDataChanaged(*hero);
    for (const Ref<RTSSkill>& skill : mRtsSkills) skill->OnDataChanaged(*hero);
    for (const Ref<SpecializedSkill>& skill : mSpecialSkills) skill->OnDataChanaged(*hero);
}

// ---- questions ----

RefList<BaseSkill> HeroSkill::GetBaseSkill() const {
    // The list is new with each call but refers to the hero's own skills, so a change made through
    // it, as in SetFreeSpeedTime, reaches them. Special skills are not in it.
    RefList<BaseSkill> skills(mNormalSkills.begin(), mNormalSkills.end());
    skills.insert(skills.end(), mRtsSkills.begin(), mRtsSkills.end());
    return skills;
}

Ptr<NormalSkill> HeroSkill::GetNormalSkill(SkillClassType skillClass) const {
    return FindSkillByClass(mNormalSkills, skillClass);
}
Ptr<RTSSkill> HeroSkill::GetRTSSkill(SkillClassType skillClass) const {
    return FindSkillByClass(mRtsSkills, skillClass);
}
Ptr<SpecializedSkill> HeroSkill::GetSpecialSkillById(int32_t specSkillId) const {
    return FindSkillById(mSpecialSkills, specSkillId);
}

Ptr<BaseSkill> HeroSkill::GetBaseSkillById(int32_t skillId) const {
    // The id alone decides which list is searched; a battle skill is never looked for among the
    // normal ones.
    if (HeroSkillSpec::IsRTSSkill(skillId)) return FindSkillById(mRtsSkills, skillId);
    return FindSkillById(mNormalSkills, skillId);
}

std::vector<int32_t> HeroSkill::GetRTSSkillId() const {
    std::vector<int32_t> ids;
    for (const Ref<RTSSkill>& skill : mRtsSkills) ids.push_back(skill->Id);
    return ids;
}

bool HeroSkill::HasSkill(SkillAddType type) const {
    return std::ranges::any_of(GetBaseSkill(), [&](const Ref<BaseSkill>& skill) { return skill->Type == type; });
}

bool HeroSkill::HasActiviedSkill(SkillAddType type) const {
    return std::ranges::any_of(GetBaseSkill(),
                               [&](const Ref<BaseSkill>& skill) { return skill->Type == type && !skill->IsLocked(); });
}

bool HeroSkill::CanUnlockSpecSkill(int32_t star) { return star >= HeroConst::UnLockSpecSkillStar; }
bool HeroSkill::IsUnlockedSpecSkill() const { return CanUnlockSpecSkill(Hero()->Star()); }

// The server's count is for one skill, its time for each that is limited.
void HeroSkill::SetFreeSpeed(int32_t count) {
    if (mLimitedSkill) mLimitedSkill->SetFreeSpeed(count);
}

void HeroSkill::SetFreeSpeedTime(int64_t time) {
    for (const Ref<BaseSkill>& skill : GetBaseSkill()) skill->SetFreeSpeedTime(time);
}

int32_t HeroSkill::GetHeroRTSTroopTypeSpriteId() const {
    constexpr int32_t firstHundreds = 2070;
    // Troop 207103 gives 2071 and so index 1, sprite 2, the archers. Troop -1, for a hero without
    // Config, gives index -2070 and ends as the last type, sprite 4.
    const int32_t index = GetHeroRTSTroopId() / 100 - firstHundreds;
    return index >= 0 && index < std::ssize(troopTypes) ? index + 1 : std::size(troopTypes);
}

// The sprite id is between 1 and 4 for whatever troop id, so the index stays inside the table.
ArmyType HeroSkill::GetHeroRTSTroopType() const { return troopTypes[GetHeroRTSTroopTypeSpriteId() - 1]; }
int32_t HeroSkill::GetHeroRTSTroopId() const { return Config ? Config->Call_Type : -1; }
int32_t HeroSkill::GetHeroRTSTroopLeadership() const { return Config ? Config->Call_Count : 0; }

int32_t HeroSkill::GetHeroTalentId() const { return Hero()->Config.MainConfig->Talent_Id; }
Ptr<const Hero_TalentConfigLine> HeroSkill::GetHeroTalentConfig() const {
    return Hero_TalentConfig::GetDataById(GetHeroTalentId());
}

std::string HeroSkill::GetHeroTalentDesc() const {
    const auto talent = GetHeroTalentConfig();
    return talent ? HeroTalentSkillInfoModel::Describe(*talent) : "";
}

float HeroSkill::GetArmbandExtraEffectValue(const BaseSkill& skill) const {
    const Ref<HeroArmband> armband = Hero()->ArmbandData;
    // Skills picked out by IsArmbandFilter gain nothing from the armband, just like a hero without
    // one.
    return !armband || HeroArmbandSpec::IsArmbandFilter(skill) ? 0 : HeroArmbandSpec::SkillPercent(armband) / 100;
}
