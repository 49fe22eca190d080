/*
 * Holds the state of a hero's skills and works out what their cards show. Constructors look up the
 * config rows; after that, OnDataChanaged brings in the hero's stars and rank, and server data the
 * uses and levels. Names, descriptions and values are computed on request from the id and the
 * current effect, so they follow each such update. Until the first one, a normal or real-time
 * skill has an effect of 0. Player talents stand apart, with their own parsing and their own test
 * of whether they are active.
 */
#include "heroes/core/skills/Skills.h"

#include "config/combat/BattleTables.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "heroes/core/skills/HeroSkillSpec.h"

namespace {

struct DailyUses {
    SkillAddType type;
    // Being listed is what makes a type limited, so a row with 0 still matters: without it the
    // type would count as unlimited.
    int32_t uses;
};
// No skill in the present tables is of these types.
constexpr DailyUses dailyUses[] = {
    {SkillAddType::Type_FastAdd, 3},          {SkillAddType::Type_StealthDetection, 10},
    {SkillAddType::Type_StrugglingStrike, 2}, {SkillAddType::Type_BuildAttack, 2},
    {SkillAddType::Type_IronHead, 1},         {SkillAddType::Type_ActivityTeamImmediatelyGoAttack, 0},
};

// A skill that adds to a whole range of others.
struct CoveringSkill {
    // Both ends are included, and the test compares enum values. A type inserted between first and
    // last is therefore covered too, and reordering the enum changes what these skills do.
    SkillAddType type, first, last;
};
// This works one way only: a Type_Recruit skill counts for Type_InfTrain, but a Type_InfTrain
// skill doesn't count for Type_Recruit.
constexpr CoveringSkill coveringSkills[] = {
    {SkillAddType::Type_CollectAccelerator, SkillAddType::Type_CollectGold, SkillAddType::Type_CollectStone},
    {SkillAddType::Type_Harvest, SkillAddType::Type_Food, SkillAddType::Type_Stone},
    {SkillAddType::Type_Recruit, SkillAddType::Type_InfTrain, SkillAddType::Type_CatTrain},
};

Specialized_Skills_DirectionConfigLine NoDirection(const char* name, const char* desc) {
    return {EnumSpecializedSkillDirectiion::None, name, desc, "specialized_skill_direction_icon_default"};
}

// The row is a copy, so the table keeps its own icon and name. Both must be changed before the
// direction is made, because its constructor sets the card's icon from the row and its Config is
// const. An unknown talent leaves the row as it is and TalentId at 0.
Ref<SpecializedSkillDirection> ShownDirection(Specialized_Skills_DirectionConfigLine row, int32_t talentId,
                                              int32_t star, bool takesTalentsName) {
    const auto talent = Hero_TalentConfig::GetDataById(talentId);
    if (talent) row.Icon = talent->Icon;
    if (talent && takesTalentsName) row.Name = talent->Name;
    const auto direction = Make<SpecializedSkillDirection>(row);
    direction->TalentId = talent ? talentId : 0;
    direction->UnLockStarLevel = HeroConst::UnLockSpecSkillStar;
    direction->HeroStar = star;
    return direction;
}

}  // namespace

// Id and Category are assigned in the body because they belong to the base class. Category is the
// same for all skills; SkillCategory tells the kinds apart.
AbsSkill::AbsSkill(EnumSkillCategory category, int32_t id) : SkillCategory(category) {
    Id = id;
    Category = EnumItemPresenterCategory::HeroSkillCard;
}

// ---- skills with a value ----

BaseSkill::BaseSkill(EnumSkillCategory category, int32_t heroSpecId, int32_t skillId)
    : AbsSkill(category, skillId), Type(HeroSkillSpec::SkillId2SkillAddType(skillId)) {
    // Copies are made with hero 0, so the level found here isn't theirs; WithMyState replaces it.
    UnLockStarLevel = HeroDynamicConfig::GetUnlockStarLevel(heroSpecId, skillId);
    SetIcon("skillimg_" + HeroSkillSpec::SkillAddType2SkillClass(Type));
}

// Carries over what the constructor can't derive from the id. SkillCategory is included because a
// real-time skill may have become a robot's. Fields of a subclass are not handled here: its Copy
// must pass or set them.
Ref<BaseSkill> BaseSkill::WithMyState(const Ref<BaseSkill>& copy) const {
    copy->SkillCategory = SkillCategory;
    copy->HeroStar = HeroStar;
    copy->UnLockStarLevel = UnLockStarLevel;
    copy->RankEffect = RankEffect;
    copy->mFreeSpeedCount = mFreeSpeedCount;
    return copy;
}

std::string BaseSkill::Name() const { return HeroSkillSpec::GetSkillName(Type); }
std::string BaseSkill::Desc() const { return HeroSkillSpec::GetSkillDesc(Id, RankEffect); }
HeroOneSkillValue BaseSkill::SkillValue() const { return HeroSkillSpec::GetSkillValue(Id, RankEffect); }

// Unlike the constructor of NormalSkill, this accepts an id without a row in this table.
SkillEffectType BaseSkill::EffectType() const {
    const auto row = Skill_BaseConfig::GetDataById(Id);
    return row ? row->Type : SkillEffectType::None;
}

// The stars decide whether the skill is locked, the rank how strong it is. Both must be refreshed
// together when the hero changes.
void BaseSkill::OnDataChanaged(const HeroCardInfo& hero) {
    HeroStar = hero.Star();
    RankEffect = HeroSkillSpec::GetSkillRankEffect(Id, hero.RankLevel(), hero.RankExp());
}

bool BaseSkill::IsDoubleCrossServer() const {
    using enum SkillAddType;
    // No skill in the present tables is of these types.
    constexpr SkillAddType doubled[] = {
        Type_AllImproveCrossKingdom,       Type_CrosskingDefImprove,         Type_CrosskingAttImprove,
        Type_CrosskingAttImproveOnDefence, Type_CrosskingHPImproveOnDefence, Type_CrosskingDefImproveOnAttack,
        Type_CrosskingHpImproveOnAttack,   Type_CrosskingAttReduceOnAttack,  Type_CrosskingDefReduceOnAttack,
        Type_CrosskingHpReduceOnAttack,    Type_AttImproveDebuffOnCrossking, Type_CrosskingFightImprove};
    return std::ranges::count(doubled, Type);
}

bool BaseSkill::IsSkillWork(SkillAddType target) const {
    return target == Type || std::ranges::any_of(coveringSkills, [&](const CoveringSkill& each) {
               return each.type == Type && target >= each.first && target <= each.last;
           });
}

bool BaseSkill::IsSkillWorkForAny(std::span<const SkillAddType> targets) const {
    // The call is virtual, so the wider rule of NormalSkill applies here too. An empty list gives
    // false.
    return std::ranges::any_of(targets, [&](SkillAddType target) { return IsSkillWork(target); });
}

int32_t BaseSkill::GetSkillUsingCountFromConfig() const {
    const DailyUses* found = std::ranges::find(dailyUses, Type, &DailyUses::type);
    return found == std::end(dailyUses) ? NO_LIMIT_USING_COUNT : found->uses;
}

void BaseSkill::SetFreeSpeed(int32_t count) {
    // An unlimited skill keeps its -1. The test reads Type, which must be set before this is
    // called.
    if (IsLimited()) mFreeSpeedCount = count;
}

// After a use today none are left, until the server tells how many. For the two kinds that count the uses made, only
// what the server tells is right.
void BaseSkill::SetFreeSpeedTime(int64_t time) {
    // A time of 0 means never used. A Type_FastAdd skill that was last used on an earlier day, or
    // never, gets its 3 uses; one used today gets 0.
    if (IsLimited())
        mFreeSpeedCount = time != 0 && TimeHelper::IsTheSameDay_WorldTime(time) ? 0 : GetSkillUsingCountFromConfig();
}

// Two kinds of skills store the uses already made instead; their value is the number allowed.
int32_t BaseSkill::GetFreeSpeed() const {
    if (!IsLimited()) return NO_LIMIT_USING_COUNT;
    if (Type != SkillAddType::Type_ActivityTeamImmediatelyGoAttack && Type != SkillAddType::Type_BuildAttack)
        return mFreeSpeedCount;
    const int32_t uses = SkillValue().iValue;
    // With 5 allowed and 2 made, 3 are left. The -1 needs its own case, since 5 - -1 would give 6.
    // The lower bound matters as well: 5 allowed and 6 made would give -1, which means no limit.
    return mFreeSpeedCount == -1 ? uses : std::max(0, uses - mFreeSpeedCount);
}

NormalSkill::NormalSkill(int32_t heroSpecId, int32_t id)
    : BaseSkill(EnumSkillCategory::Normal, heroSpecId, id), Config(Skill_BaseConfig::GetDataById(id)) {
    SkillRarity = Config->Icon_Index;
    SetFreeSpeed(0);  // until the hero's data tell the uses
}

// A rarity of 3 gives "icon_Skillbox3"; the real-time skills have their own set, with "_rts" at
// the end.
std::string NormalSkill::SkillRarityImg() const { return Format("icon_Skillbox{0}", SkillRarity); }

// Those two raise all battle skills, so each of these counts.
bool NormalSkill::IsSkillWork(SkillAddType target) const {
    // This returns before the base test, so for these two targets the effect type of the row
    // decides alone, even if the skill's own Type is the target.
    if (target == SkillAddType::Type_SSkillImproveOnAttack || target == SkillAddType::Type_ASkillImproveOnAttack)
        return Config->Type == SkillEffectType::Battle;
    return BaseSkill::IsSkillWork(target);
}

RTSSkill::RTSSkill(int32_t heroSpecId, int32_t id)
    : BaseSkill(EnumSkillCategory::RTS, heroSpecId, id), Config(RtsskillstestConfig::GetDataById(id)) {
    SkillRarity = Config->Icon_Index;
    SetFreeSpeed(0);  // until the hero's data tell the uses
}

// The uses set the next morale cost, and the robot flag decides the lock once the category is
// CrazyRobotRTS, so both must come along. WithMyState adds the shared part.
Ref<BaseSkill> RTSSkill::Copy() const {
    const Ref<RTSSkill> copy = Make<RTSSkill>(0, Id);
    copy->mUses = mUses;
    copy->mIsRobotSkillActive = mIsRobotSkillActive;
    return WithMyState(copy);
}

std::string RTSSkill::SkillRarityImg() const { return Format("icon_Skillbox{0}_rts", SkillRarity); }
int32_t RTSSkill::GetMoraleCost() const { return Config->Cosume; }
// Added once for each use already made: with a cost of 3 and a step of 2, the third use costs 3 +
// 2 * 2 = 7.
int32_t RTSSkill::GetMoraleCostStep() const { return Config->Cosumestep; }

bool RTSSkill::IsLocked() const {
    // For a robot's skill the flag alone decides; its stars and unlock level are not compared.
    return SkillCategory == EnumSkillCategory::CrazyRobotRTS ? !mIsRobotSkillActive : BaseSkill::IsLocked();
}

void RTSSkill::SetCrazyRobotData(int32_t unlockLevel, bool active) {
    UnLockStarLevel = unlockLevel;
    SkillCategory = EnumSkillCategory::CrazyRobotRTS;
    mIsRobotSkillActive = active;
    // A robot's skill takes the multiplier of rank stage 1. A later OnDataChanaged would replace
    // it with that of the hero passed in.
    RankEffect = HeroSkillSpec::GetSkillRankEffect(Id, 1);
}

// ---- awake skills ----

AwakeSkill::AwakeSkill(int32_t heroSpecId, int32_t id, int32_t level)
    : BaseSkill(EnumSkillCategory::AwakeSkill, heroSpecId, id),
      AwakeskillCfg(HeroAwakeSkillDataProvider::GetAwakeSkillCfgBySkillId(id)) {
    // Replaces the icon that BaseSkill chose by type.
    SetIcon(AwakeskillCfg ? std::string(AwakeskillCfg->Icon) : "");
    if (!AwakeskillCfg) {
        // Without a row, as in a free slot, the null type keeps the skill out of the daily limits,
        // and Level and RankEffect stay 0.
        Type = SkillAddType::Type_Null;
        return;
    }
    Level = level;
    CalculateEffectValue();
}

Ref<AwakeSkill> AwakeSkill::CreateEmptySkill() {
    // Id 0 stands for the free slot, so Name and Desc fall back to their general texts.
    const Ref<AwakeSkill> skill = Make<AwakeSkill>(0, 0, 1);
    skill->Count.SetValue(1);
    skill->UnLockStarLevel = skill->HeroStar = HeroConst::UnLockAwakeSkillStar;
    return skill;
}

void AwakeSkill::ParseFromServerData(const SFSObject& data) {
    if (!data) return;
    // Id and level come packed in one number: 12003 is skill 12 at level 3. AwakeskillCfg and Type
    // are not looked up again, so the data must belong to the skill this object was made for.
    const int32_t skillAndLevel = data.EnsureGetInt("a_s_l");
    Id = HeroSkillSpec::GetAwakeSkillId(skillAndLevel);
    Level = HeroSkillSpec::GetAwakeSkillLv(skillAndLevel);
    data.Read("exp", Exp);
    if (data.ContainsKey("c")) SetFreeSpeed(data.EnsureGetInt("c"));      // the uses
    if (data.ContainsKey("t")) SetFreeSpeedTime(data.EnsureGetInt("t"));  // when it was last used
    // Must come last, as the effect depends on both the Id and the Level just read.
    CalculateEffectValue();
}

void AwakeSkill::CalculateEffectValue() {
    RankEffect = HeroAwakeSkillDataProvider::GetAwakeSkillEffectValue(Id, Level);
}
HeroOneSkillValue AwakeSkill::SkillValue() const { return HeroSkillSpec::GetAwakeSkillValue(Id, RankEffect); }

std::string AwakeSkill::Name() const {
    return Lang::GetString(AwakeskillCfg ? AwakeskillCfg->Name : "awake_1");  // "Awakened skill"
}

std::string AwakeSkill::Desc() const {
    // "A six-star hero can learn an awakened skill from a book."
    return AwakeskillCfg ? HeroSkillSpec::GetAwakeSkillDesc(Id, RankEffect) : Lang::GetString("awake_2");
}

// ---- specialisation ----

SpecializedSkill::SpecializedSkill(int32_t id, int32_t heroRank,
                                   Ptr<const Specialized_Skills_QualityConfigLine> quality)
    : AbsSkill(EnumSkillCategory::Special, id),
      Config(Specialized_SkillsConfig::GetDataById(id)),
      QualityConfig(quality),
      HeroRank(heroRank) {
    Count.SetValue(1);
    SetIcon(Format("specialized_skill_icon_{0}", id));
}

void SpecializedSkill::SetSkillLv(int32_t level) {
    // An impossible level leaves the old one in place, so 0 can't reset a skill to not learnt.
    // Without a quality row MaxLevel is 0 and no level is accepted.
    if (level > 0 && level <= MaxLevel()) mLevel = level;
}

// A skill that was raised before stays unlocked.
bool SpecializedSkill::IsUnlock() const {
    // Any one of these is enough: the switch is off, the level is above 1, or the hero's rank
    // suffices. Level 1 alone isn't, so the rank still counts there.
    return !HeroSources::Switches().ShowHeroTalentSwitch || mLevel > 1 || HeroRank >= Config->Lock_Rank;
}

float SpecializedSkill::GetEffectValueWithLevel(int32_t level) const {
    // Levels start at 1 and the array at 0. The check against MaxLevel also guards the next line,
    // since it is 0 when QualityConfig is null. With a ratio of 1.5 and a table value of 4, the
    // result is 6.
    if (level < 1 || level > MaxLevel() || level > std::ssize(Config->Effect_Value)) return 0;
    return QualityConfig->Quality_Ratio * static_cast<float>(Config->Effect_Value[level - 1]);
}

std::string SpecializedSkill::GetValueStrByValue(float value) const {
    // The value is already in percent, so 6 becomes "6%" without scaling. Other rules give an
    // empty text.
    if (Config->Desc_Ruler == SkillAddRuler::SkillAddRuler_Base_Value) return NumberText(value);
    return Config->Desc_Ruler == SkillAddRuler::SkillAddRuler_Base_Percent ? NumberText(value) + "%" : "";
}

std::string SpecializedSkill::Name() const { return Lang::GetString(Format("specialized_skill_name_{0}", Id)); }

std::string SpecializedSkill::Desc() const {
    return Lang::GetString(Format("specialized_skill_desc_{0}", Id), GetEffectStrByLevel(mLevel));
}

void SpecializedSkill::OnDataChanaged(const HeroCardInfo& hero) {
    HeroStar = hero.Star();
    // IsUnlock compares this rank with the row's. The effect doesn't depend on it, only on level
    // and quality.
    HeroRank = hero.RankLevel();
}

SpecializedSkillDirection::SpecializedSkillDirection(const Specialized_Skills_DirectionConfigLine& config)
    : AbsSkill(EnumSkillCategory::SpecialDirection, static_cast<int32_t>(config.Id)), Config(config) {
    Count.SetValue(1);
    SetIcon(std::string(config.Icon));
}

std::string SpecializedSkillDirection::Name() const {
    // No present table has this one. Its name is a text, and no key.
    if (Config.Id == EnumSpecializedSkillDirectiion::Virtual_5StarUnlock)
        return Format(Config.Name, HeroConst::UnLockSpecSkillStar);
    return Lang::GetString(Config.Name);
}

// A locked direction has no description, so the lookup is skipped for an empty key.
std::string SpecializedSkillDirection::Desc() const { return Config.Desc.empty() ? "" : Lang::GetString(Config.Desc); }

Ref<SpecializedSkillDirection> SpecializedSkillDirection::CreateEmptySkillDirection(int32_t talentId, int32_t star) {
    // "A five-star hero can specialise in one direction."
    return ShownDirection(NoDirection("specialskill_no_desc", "specialskill_no_desc1"), talentId, star,
                          /*takesTalentsName=*/true);
}

Ref<SpecializedSkillDirection> SpecializedSkillDirection::CreateLockedSkillDirection(int32_t talentId) {
    // Star 1 stands in for the hero's real stars and keeps the card locked. The talent's name
    // isn't taken, because it would replace the text with the place for the number.
    return ShownDirection(NoDirection("skill_unlock_tip", ""), talentId, 1, /*takesTalentsName=*/false);
}

Ref<SpecializedSkillDirection> SpecializedSkillDirection::CreateActiviedSkillDirection(
    int32_t talentId, EnumSpecializedSkillDirectiion direction) {
    const auto chosen = Specialized_Skills_DirectionConfig::GetDataById(direction);
    // Copied because Desc is changed below. A direction without a row falls back to the default
    // one.
    Specialized_Skills_DirectionConfigLine row = chosen ? *chosen : NoDirection("specialskill_no_desc", "");
    // "A five-star hero can specialise in one direction."
    row.Desc = "specialskill_no_desc1";
    // Passing the unlock level as the hero's stars makes IsLocked false, whatever stars the hero
    // has.
    return ShownDirection(row, talentId, HeroConst::UnLockSpecSkillStar, /*takesTalentsName=*/true);
}

// ---- talents ----

HeroTalentSkillInfoModel::HeroTalentSkillInfoModel(const Hero_TalentConfigLine& config)
    : Config(config), Id(config.Id) {}

void HeroTalentSkillInfoModel::ParseFrom(const SFSObject& data) {
    if (!data) return;
    const auto takeSeconds = [&](const char* key, int32_t& field) {
        // Server times are in milliseconds: 5000 becomes 5. The -1 for no limit must be kept
        // apart, since -1 / 1000 is 0 in integer division. A missing key leaves the field
        // unchanged.
        const int64_t ms = data.EnsureGetLong(key);
        if (data.ContainsKey(key)) field = ms == -1 ? -1 : static_cast<int32_t>(ms / 1000);
    };
    data.Take("specId", SpecId).Take("cd", Cd).Take("e_left_num", ELeftNum).Take("id", Id).Take("uuid", Uuid);
    takeSeconds("e_end_time", EEndTime);
    takeSeconds("cd_end_time", CdEndTime);
    // Receiving data at all marks the talent as unlocked; a null object returns earlier and
    // changes nothing.
    Unlock = true;
}

bool HeroTalentSkillInfoModel::IsTakingEffect() const {
    const bool isInTime = TimeHelper::GetWorldTimestampInSec() < EEndTime;
    // With unlimited uses only the time counts. Otherwise a use must be left, and the end time
    // must lie ahead unless it is -1. A model without server data has 0 in both fields and is not
    // active.
    return ELeftNum == -1 ? isInTime : ELeftNum > 0 && (EEndTime == -1 || isInTime);
}

float HeroTalentSkillInfoModel::GetEffectValue() const { return static_cast<float>(Config.Value); }

std::string HeroTalentSkillInfoModel::Describe(const Hero_TalentConfigLine& talent) {
    if (talent.Desc.empty()) return "";
    // The text takes the value and the cooldown in hours: a value of 15 with Show 0 and a Cd of
    // 7200 passes "15%" and 2.
    return Lang::GetString(talent.Desc, NumberText(talent.Value, "N0") + (talent.Show == 0 ? "%" : ""),
                           talent.Cd / 3600);
}
