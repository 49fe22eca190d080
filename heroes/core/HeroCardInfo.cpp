/*
 * Builds hero cards from a kind's id, from server data or from another card, and keeps the values
 * that follow from star, level and rank up to date. FindRows fetches the config rows,
 * OnKindOrStarChanged renews what hangs on kind and star, and OnDataChanged works out rank stage,
 * leadership and power before it raises SubjectRefresh. Setters enter this chain where their value
 * needs it, while ParseOnInit writes the fields directly and signals once at the end. A card with
 * an unknown Config leaves the chain early. The player's own cards also report their post and
 * office to the effect providers.
 */
#include "heroes/core/HeroCardInfo.h"

#include "app/platform/PublishHelper.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroArmband.h"
#include "heroes/core/posts/HeroGuardEffectProvider.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "heroes/core/rules/HeroIconSpec.h"
#include "heroes/core/rules/HeroPowerSpec.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/skills/HeroSkillSpec.h"

namespace {

// The experience from the previous level or rank to this one.
template <class Table>
int32_t ExpOfStep(int32_t step) {
    const auto row = Table::GetDataById(step);
    return row ? row->Exp : 0;
}

int32_t MaxLvOfStar(int32_t star) {
    const auto row = Hero_StarConfig::GetDataById(star);
    // Also the answer for a neighbouring star without a row, since TakeStarValues asks for one
    // star below and one above the present.
    return row ? row->Max_Lv : HeroConst::DefaultMaxLv_Star;
}

int32_t HighestLevelAllowed() {
    const ItemSwitchModel& switches = HeroSources::Switches();
    // The switch for awakening wins over the one for expansion, so the order of these two checks
    // matters.
    if (switches.HeroAwakeSkill) return HeroConst::Real_New_Max_Lv;
    return switches.HeroLevelExpandSwitch ? HeroConst::New_Max_Lv : HeroConst::Max_Lv;
}

// Live servers may call it "spec_id" where they describe heroes for strike-backs.
int32_t SpecIdIn(const SFSObject& hero) {
    return hero.EnsureGetUtfStringAsInt(hero.ContainsKey("specId") ? "specId" : "spec_id", 0);
}

}  // namespace

// ---- making ----

HeroCardInfo::HeroCardInfo() {
    Category = EnumItemPresenterCategory::Hero;
    RewardType = EnumRewardType::R_HEROBOX;
    Count.SetValue(1);
}

HeroCardInfo::HeroCardInfo(int32_t specId, EnumHeroDataSource dataSource) : HeroCardInfo() {
    Id = specId;
    HeroDataSource = dataSource;
    Config = HeroModeConfig(specId);
    // Set directly, not through the setters: those end in OnDataChanged, which needs the Skill
    // that OnMade has yet to create.
    mStar = mLevel = mRankLevel = 1;
    if (dataSource == EnumHeroDataSource::HandBook && specId > HeroConst::HeroSpecId_5Star_Begin)
        mStar = specId / 100 % 100;  // 20010500 has five
}

// The rows come first and the Skill second, because OnDataChanged, at the end of the last call,
// uses Skill unchecked for a known kind.
void HeroCardInfo::OnMade() {
    if (IsEmpty()) return;
    FindRows();
    if (Id != HeroConst::UNKNOW_HERO_SPEC_ID) Skill = Make<HeroSkill>(*this);
    OnKindOrStarChanged();
}

Ref<HeroCardInfo> HeroCardInfo::Parse(const SFSObject& data, EnumHeroDataSource dataSource) {
    const Ref<HeroCardInfo> hero = Make<HeroCardInfo>(SpecIdIn(data), dataSource);
    hero->ParseOnInit(data);
    return hero;
}

Ref<HeroCardInfo> HeroCardInfo::CreateCopy(HeroCardInfo& hero, EnumHeroDataSource dataSource) {
    const Ref<HeroCardInfo> copy = Make<HeroCardInfo>(hero.Id, dataSource);
    // The map is copied, but both cards share the AwakeSkill objects. A later change of a slot
    // puts a new object into one card's map and doesn't reach the other; the subscription below
    // passes on the grades alone.
    copy->AwakeSkills = hero.AwakeSkills;
    copy->CopyGrades(hero);
    if (hero.Skill) {
        copy->Skill = Make<HeroSkill>(*copy, hero.Skill->CurrentSpecSkillDirection);
        if (hero.HeroDataSource == EnumHeroDataSource::HandBook) copy->Skill->SetFreeSpeed(-1);  // as if not used today
        copy->Skill->CopySpecialSkill(hero.Skill);
    }
    // CopyGrades has been through this chain already, but with the Skill that Make created. The
    // replacement has yet to learn star and level.
    copy->OnKindOrStarChanged();
    // The reference to `hero` holds because its own subject makes the call. The subscription
    // belongs to the copy's Disposables and ends with them.
    hero.SubjectRefresh.Subscribe({copy, [self = copy.Raw(), &hero] { self->CopyGrades(hero); }})
        .AddTo(copy->Disposables());
    return copy;
}

Ref<HeroCardInfo> HeroCardInfo::CreatePreviewHero(HeroCardInfo& hero) {
    CriticalEvent::Trace(CriticalEventType::Module, Format("CreatePreviewHero:{0}", hero.Id));
    return CreateCopy(hero, EnumHeroDataSource::PreviewHero);
}

// The stage must come last: the setters before it can end in OnDataChanged, which works the stage
// out anew and would overwrite it.
void HeroCardInfo::CopyGrades(const HeroCardInfo& hero) {
    SetStar(hero.mStar);
    SetLevel(hero.mLevel);
    SetRankLevel(hero.mRankLevel);
    SetRankExp(hero.mRankExp);
    SetRankStage(hero.mRankStage);
}

void HeroCardInfo::Dispose() {
    SubjectRefresh.Dispose();
    ItemPresenterInfo::Dispose();
}

// ---- from the server ----

// Listeners hear of it once, when all is read.
void HeroCardInfo::ParseOnInit(const SFSObject& data) {
    data.Read("uuid", UUID).Read("star", mStar).Read("level", mLevel);
    if (data.ContainsKey("specId")) Id = SpecIdIn(data);  // Config stays: SetSpecId_Force changes it
    mStar = std::min(mStar, GetMaxStar());
    // Each update makes a new Skill, so whoever keeps a pointer to the old one no longer sees the
    // hero's present skill.
    if (Id != HeroConst::UNKNOW_HERO_SPEC_ID) Skill = Make<HeroSkill>(*this);
    // An unknown kind ends here, without a signal and before status, captivity and post are read.
    // A caller who needs those must read them himself.
    if (Config.IsUnknow) return FindRows();

    if (!CaptureData && (data.ContainsKey("f_uid") || data.ContainsKey("capture_uid")))
        CaptureData = Make<HeroCapture>();
    if (CaptureData) CaptureData->ParseInit(data);
    if (!ArmbandData && data.ContainsKey("armband")) ArmbandData = Make<HeroArmband>();
    if (ArmbandData) ArmbandData->ParseFrom(data);

    // The status must be read before ParsePost, which asks IsStation, and level and rank before
    // FindRows.
    data.Read("status", Status).Read("exp", mExp).Read("rank", mRankLevel).Read("rank_exp", mRankExp);
    data.Read("st", FreeSkillTime).Take("deadline", HelpEndTime);
    data.Take("heroWeapon", HeroTalentUnlock);  // the server calls talents weapons
    IsLockedByUser = data.EnsureGetInt("lock_by_user") == 1;
    FindRows();
    ParsePost(data);
    Skill->PareSkillFromServer(data);
    Skill->OnStarChanaged();  // loads the battle skills, as the limited one may be among them
    UpdateSkillFreeSpeed(data);
    SetOfficer(static_cast<EnumOfficer>(data.EnsureGetInt("officer")));
    if (const SFSArray slots = data.GetSFSArray("awake_skills_info")) UpdateAwakeSkills(slots);
    // OnKindOrStarChanged would do this as well, but the Skill has already heard of the star
    // above.
    TakeStarValues();
    OnDataChanged();
}

void HeroCardInfo::ParsePost(const SFSObject& data) {
    if (IsStation() && !data.ContainsKey("stationId")) return;  // the hero stays at the post
    data.Read("stationIndex", StationIndex);
    const auto area = static_cast<EnumHeroGuradArea>(data.EnsureGetUtfStringAsInt("stationId", 0));
    // A number that the enum doesn't name counts as no post, so an area unknown to this client
    // never reaches the guards.
    const EnumHeroGuradArea before = std::exchange(StationId, IsNamed(area) ? area : EnumHeroGuradArea::AREA_None);
    if (!IsMyHero()) return;
    HeroGuardEffectProvider& guards = HeroSources::Heroes().GuardEffectProvider;
    if (before != StationId && before != EnumHeroGuradArea::AREA_None) guards.RemoveHeroFromGuard(before, UUID);
    // Runs with each update of a posted hero, even if the post is the same; just the removal above
    // depends on a change.
    if (StationId != EnumHeroGuradArea::AREA_None) guards.AddHero2Guard(StationId, UUID);
}

// The time sets the uses anew: without one, all are left.
void HeroCardInfo::UpdateSkillFreeSpeed(const SFSObject& data) {
    if (!Skill || !Skill->HasLimitUsingCount()) return;
    Skill->SetFreeSpeedTime(data.EnsureGetLong("freeSpeedTime") / 1000);
    if (data.ContainsKey("freeSpeed")) Skill->SetFreeSpeed(data.EnsureGetInt("freeSpeed"));
}

void HeroCardInfo::UpdateAwakeSkills(const SFSArray& slots) {
    int32_t slot = 0;
    for (const SFSValue& data : slots) {
        // An entry that isn't an object still uses up its slot number. Were slot 1 skipped, the
        // skill of slot 2 would move into it. Slots beyond the end of the array keep what they
        // have.
        UpdateAwakeSkill(slot, data.Is<SFSObject>() ? data.As<SFSObject>() : SFSObject());
        ++slot;
    }
}

void HeroCardInfo::UpdateAwakeSkill(int32_t slot, const SFSObject& data) {
    const int32_t skillAndLevel = data.EnsureGetInt("a_s_l");
    UpdateAwakeSkill(slot, skillAndLevel);
    // The slot was emptied by the call above and holds null now, so it can't be parsed into.
    if (skillAndLevel == 0) return;
    AwakeSkills[slot]->ParseFromServerData(data);
    // Only after the parsing, so that the power counts what the data added to the new skill.
    SynCalculatePower();
}

void HeroCardInfo::UpdateAwakeSkill(int32_t slot, int32_t skillAndLevel) {
    if (skillAndLevel == 0) return ForgetAwakeSkill(slot);
    // The number carries both parts: 12003 gives skill 12 at level 3.
    AwakeSkills[slot] = Make<AwakeSkill>(Id, HeroSkillSpec::GetAwakeSkillId(skillAndLevel),
                                         HeroSkillSpec::GetAwakeSkillLv(skillAndLevel));
}

void HeroCardInfo::ForgetAwakeSkill(int32_t slot) {
    // The power is worked out again just if there was a skill. For an unknown slot the brackets
    // add an empty entry.
    if (std::exchange(AwakeSkills[slot], nullptr)) SynCalculatePower();
}

void HeroCardInfo::ForgetAwakeSkills() {
    // The slots stay in the map with null in them. Erasing them in ForgetAwakeSkill would break
    // this loop.
    for (const auto& [slot, skill] : AwakeSkills) ForgetAwakeSkill(slot);
}

// ---- changes ----

void HeroCardInfo::SetStar(int32_t star) {
    const int32_t before = std::exchange(mStar, star);  // set first: GetMaxStar lets a hero keep the present stars
    mStar = std::min(star, GetMaxStar());
    // Compared after the cut to the maximum: a star that is cut back to the present one raises no
    // signal.
    if (mStar == before) return;
    FindRows();
    OnKindOrStarChanged();
}

void HeroCardInfo::SetLevel(int32_t level) {
    // The same level again does nothing, whereas SetRankLevel and SetRankExp go through the chain
    // even for an equal value.
    if (std::exchange(mLevel, level) == level) return;
    FindRows();
    OnDataChanged();
}

void HeroCardInfo::SetRankLevel(int32_t rankLevel) {
    mRankLevel = rankLevel;
    FindRows();
    OnDataChanged();
}

void HeroCardInfo::SetRankExp(int32_t rankExp) {
    mRankExp = rankExp;
    OnDataChanged();
}

// Experience within the level doesn't enter into the derived values, so the signal alone is
// enough.
void HeroCardInfo::SetCurExp(int32_t exp) {
    mExp = exp;
    SubjectRefresh.OnNext(true);
}

// Holds just until the next OnDataChanged, which derives the stage from rank level and rank
// experience again.
void HeroCardInfo::SetRankStage(int32_t rankStage) {
    mRankStage = rankStage;
    SubjectRefresh.OnNext(true);
}

void HeroCardInfo::SetOfficer(EnumOfficer officer) {
    // Other players' heroes merely remember the office. An own hero leaves the old office before
    // entering the new one, and is added again when the office is unchanged.
    const EnumOfficer before = std::exchange(mOfficer, officer);
    if (!IsMyHero()) return;
    HeroOfficerEffectProvider& offices = HeroSources::Heroes().OfficerEffectProvider;
    if (const Ptr<HeroOfficer> office = offices.GetOfficer(before); office && before != officer)
        office->RemoveHeroFromOfficer(UUID);
    if (const Ptr<HeroOfficer> office = offices.GetOfficer(officer)) office->AddHero2Officer(this);
}

void HeroCardInfo::SetSpecId_Force(int32_t newSpecId, bool isMyself) {
    const int32_t before = std::exchange(Id, newSpecId);
    Config = HeroModeConfig(newSpecId);
    // Needs the former id, and runs while the card still has its old Skill and rows.
    if (isMyself) OwnHeroes().OnKindChanged(*this, before);
    // Keeps the former skill alive until its direction and its special skill have been taken over.
    const Ref<HeroSkill> old = Skill;
    Skill = Make<HeroSkill>(*this, old ? old->CurrentSpecSkillDirection : EnumSpecializedSkillDirectiion::None);
    Skill->CopySpecialSkill(old);
    // It was made from the former kind's unit and troop type. RtsAttr makes a new one when next
    // asked.
    mRtsAttr = nullptr;
    FindRows();
    OnKindOrStarChanged();
}

// A star, level or rank without a row leaves a null pointer in Config, so users of these rows
// check them. Must run after each change of the three, before anything is derived.
void HeroCardInfo::FindRows() {
    mColor = HeroIconSpec::GetItemColor(Config.Q());
    Config.StarConfig = Hero_StarConfig::GetDataById(mStar);
    Config.RankLevelConfig = Hero_Rank_LevelConfig::GetDataById(mRankLevel);
    TakeLevelValues();
}

void HeroCardInfo::TakeLevelValues() {
    const int32_t cap = HighestLevelAllowed();
    const auto row = Hero_LevelConfig::GetDataById(mLevel);
    // A hero above the cap keeps these values. Our game server's switches allow all levels.
    if (mLevel > cap || !row) return;
    ToExp = row->To_Exp;
    // At the highest level NextLvExp keeps its value: views don't ask for it then.
    if (const auto next = Hero_LevelConfig::GetDataById(mLevel + 1); next && mLevel < cap) NextLvExp = next->Exp;
}

void HeroCardInfo::OnKindOrStarChanged() {
    if (Skill) Skill->OnStarChanaged();
    TakeStarValues();
    OnDataChanged();
}

void HeroCardInfo::TakeStarValues() {
    // Before the check, so that an unknown kind still gets the default picture.
    SetHeroIcon();
    if (Config.IsUnknow || !Config.StarConfig) return;
    CdTime = Config.StarConfig->Cd;
    MaxLvStar = Config.StarConfig->Max_Lv;
    PrevMaxLvStar = MaxLvOfStar(mStar - 1);
    NextMaxLvStar = MaxLvOfStar(mStar + 1);
}

void HeroCardInfo::OnDataChanged() {
    if (Config.IsUnknow) return;
    mRankStage = HeroRankSpec::RankLevel2RankStage(mRankLevel, mRankExp);
    Skill->OnDataChanaged();
    // With a base of 1000 and a rate of 50, a hero of level 10 leads 1000 + 50 * 10 = 1500.
    if (const auto star = Config.StarConfig) LeaderShip = star->Leadership + star->Leadership_Rate * mLevel;
    if (mRtsAttr) mRtsAttr->OnHeroLevelChanaged(mLevel);
    SynCalculatePower();
    // Comes last, so that listeners who read the card again find finished values.
    SubjectRefresh.OnNext(true);
}

// Raises no signal. A change of an awakened skill outside ParseOnInit therefore alters Power
// without telling the views.
void HeroCardInfo::SynCalculatePower() { Power = HeroPowerSpec::CaluatorHeroPower(*this); }

void HeroCardInfo::SetHeroIcon() {
    if (Config.IsUnknow) return SetIcon(std::to_string(HeroConst::DefaultHeroId));
    const bool fiveStars = IsUsingBaseConfig_5Star();
    SetIcon(std::to_string(fiveStars ? Config.BaseConfig_5Star->Icon : Config.BaseConfig->Icon));
    Icon3D = GetHero3DModelName();
    // The regional row replaces picture and model separately, and an empty field keeps the value
    // set above.
    const auto regional = fiveStars ? Config.BaseConfig_5Star_CN : Config.BaseConfig_CN;
    if (!regional || !PublishHelper::IsKEL_CN_Channel()) return;
    if (!regional->Icon_Cn.empty()) SetIcon(std::string(regional->Icon_Cn));
    if (!regional->Name_3D_Cn.empty()) Icon3D = regional->Name_3D_Cn;
}

// ---- questions ----

// A hero who is already above the limit set by the switches keeps these stars.
int32_t HeroCardInfo::GetMaxStar() const {
    if (mStar >= HeroConst::MaxStar()) {
        if (!HeroSources::Switches().HeroAwakeSkill) return mStar;
        if (Config.MainConfig && !HeroSources::Heroes().HeroDataHandler.CanShowFiveStarHero(Config.MainConfig->Id))
            return mStar;
    }
    return Config.GetMaxStar();
}

int32_t HeroCardInfo::RankSmallStage() const {
    // If the rank level begins at stage 11 and the hero is at 13, this gives 13 - 11 + 1 = 3.
    return IsMaxRankLevel() ? 0 : mRankStage - HeroRankSpec::RankLevel2RankStage(mRankLevel, 0) + 1;
}

EnumHeroGradeLevel HeroCardInfo::GetGradeLevel() const {
    if (mRankLevel < 5) return EnumHeroGradeLevel::GRADE_1;
    return mRankLevel <= 8 ? EnumHeroGradeLevel::GRADE_2 : EnumHeroGradeLevel::GRADE_3;
}

// The end is cut to whole seconds: 5900 milliseconds become 5, and at second 5 the time is already
// over.
bool HeroCardInfo::IsInHelpTime() const { return TimeHelper::GetWorldTimestampInSec() < HelpEndTime / 1000; }

bool HeroCardInfo::HasAwakeSkill() const {
    // Emptied slots stay in the map, so a map with entries doesn't yet mean a skill.
    return std::ranges::any_of(AwakeSkills, [](const auto& slot) { return bool(slot.second); });
}

bool HeroCardInfo::HasAwakeSkill(int32_t skillId) const {
    return std::ranges::any_of(AwakeSkills,
                               [&](const auto& slot) { return slot.second && slot.second->Id == skillId; });
}

// Made at the first request; OnDataChanged then passes on new levels. The reference is good until
// SetSpecId_Force drops the object.
HeroRTSAttr& HeroCardInfo::RtsAttr() {
    if (!mRtsAttr)
        mRtsAttr =
            Make<HeroRTSAttr>(GetRTSUnitId(), Skill ? Skill->GetHeroRTSTroopType() : ArmyType::ARM_BATTERING, mLevel);
    return *mRtsAttr;
}

Ptr<const Hero_TalentConfigLine> HeroCardInfo::GetHeroTalentConfig() const {
    return Skill ? Skill->GetHeroTalentConfig() : nullptr;
}

Ref<HeroArmband> HeroCardInfo::GetMaxHeroArmband() {
    const auto highest = HeroArmbandSpec::GetMaxStageLevelConfigLine();
    return highest ? HeroArmbandSpec::GetArmbandInfo(highest->Stage, highest->Level) : Make<HeroArmband>();
}

std::string HeroCardInfo::ToString() const {
    return Format("Hero:{0} name:{1} star:{2} lv:{3},rank:{4} stage:{5} Officer:{6}", Id, Name(), mStar, mLevel,
                  mRankLevel, mRankStage, EnumText(mOfficer));
}

// ---- the photo and the model ----

bool HeroCardInfo::IsUsingBaseConfig_5Star() const {
    // Callers read BaseConfig_5Star without a check once this is true, so the test for the row has
    // to stay.
    return !Config.IsUnknow && Config.BaseConfig_5Star && mStar >= 5 && GetMaxStar() >= 5;
}

// Uses the id of the row: the card of the players' default head (PlayerHeroIconCtrl) has an id without a row.
Vector2 HeroCardInfo::GetHeroImgRect() const {
    if (Config.IsUnknow) return HeroConst::DefaultHeroImgRect;
    return HeroIconSpec::GetHeroImgRect(Config.BaseConfig->Id, IsUsingBaseConfig_5Star());
}

Vector3 HeroCardInfo::GetHeadRect() const {
    if (Config.IsUnknow) return HeroConst::DefaultHeroHeadRect;
    return HeroIconSpec::GetHeadRect(Config.BaseConfig->Id, IsUsingBaseConfig_5Star());
}

Vector3 HeroCardInfo::Get5StarHeadRect() const {
    return Config.IsUnknow ? HeroConst::DefaultHeroHeadRect
                           : HeroIconSpec::GetHeadRect(Config.BaseConfig->Id, /*isUsing5Star=*/true);
}

int32_t HeroCardInfo::GetHeadAnchorX() const {
    return Config.IsUnknow ? 0 : HeroIconSpec::GetHeadAnchorX(Config.BaseConfig->Id, IsUsingBaseConfig_5Star());
}

std::string HeroCardInfo::GetHero3DModelName() const {
    if (Config.IsUnknow) return "";
    return std::string(IsUsingBaseConfig_5Star() ? Config.BaseConfig_5Star->Name_3D : Config.BaseConfig->Name_3D);
}

// ---- experience. A level or rank below 0, which only a faulty server sends, counts as 0 ----

HeroCardInfo::Upgrade HeroCardInfo::GetMaxUpgradeLevelWithAddExp(int32_t addExp, bool limitCurStar) const {
    const int32_t cap = limitCurStar ? Config.GetMaxLevelWithCurStar() : Config.GetMaxLevel();
    // In 64 bits, as the sum of two large 32-bit numbers could overflow.
    const int64_t target = int64_t{mExp} + addExp;
    Upgrade upgrade;
    // Take 30 experience, 100 added and steps of 50, 60 and 80. The target 130 passes 50 and 110
    // but not 190, so the answer is 2 levels, from 110 to 190. A target of exactly 110 stops there
    // with 2 levels, from 50 to 110. At the cap the loop doesn't run, and all three stay 0.
    for (int32_t level = std::max(mLevel, 0) + 1; level <= cap; ++level) {
        upgrade.MinNeedExp = upgrade.TotalNeedExp;
        upgrade.TotalNeedExp += ExpOfStep<Hero_LevelConfig>(level);
        if (upgrade.TotalNeedExp <= target) ++upgrade.Levels;
        if (upgrade.TotalNeedExp >= target) break;
    }
    return upgrade;
}

int32_t HeroCardInfo::GetNeedExpToLevel(int32_t level) const {
    int32_t sum = 0;
    for (int32_t each = std::max(mLevel, 0) + 1; each <= level; ++each) sum += ExpOfStep<Hero_LevelConfig>(each);
    // For the present level or a lower one the sum is 0, and the result is the experience as a
    // negative number.
    return sum - mExp;
}

int32_t HeroCardInfo::GetMaxUpgradeRankLvWithAddExp(int32_t addRankExp) const {
    // With steps of 10, 20 and 30, an added 35 covers the sums 10 and 30 but not 60: two ranks.
    // The bound on the rank is needed because the sum beyond the highest rank is given as 0, which
    // would pass the comparison.
    int32_t rank = mRankLevel;
    while (rank < HeroConst::MaxRankLevel && GetTotalNeedRankExpToUpgarde(rank + 1) <= addRankExp) ++rank;
    return rank - mRankLevel;
}

int32_t HeroCardInfo::GetTotalNeedRankExpToUpgarde(int32_t targetRankLevel) const {
    if (targetRankLevel > HeroConst::MaxRankLevel) return 0;
    int32_t sum = 0;
    for (int32_t rank = std::max(mRankLevel, 0) + 1; rank <= targetRankLevel; ++rank)
        sum += ExpOfStep<Hero_Rank_LevelConfig>(rank);
    return sum;
}

int32_t HeroCardInfo::GetNeedRankExpToMaxRankLv() const {
    // At the highest rank nothing is left to sum, so the result is 0 or less.
    return GetTotalNeedRankExpToUpgarde(HeroConst::MaxRankLevel) - mRankExp;
}

float HeroCardInfo::GetRankExpValue(bool getOriginValue) const {
    int32_t base = Config.RankLevelConfig ? Config.RankLevelConfig->To_Exp : 0;
    // This effect raises it, whatever its name says. Our game server grants it to nobody.
    if (!getOriginValue) base = HeroSources::Effected(AttributeType::HERO_RANK_CHIP_REDUCE, base);
    // The effect has raised just the row's part, while the factor applies to both: 100 from the
    // row, 20 of rank experience and a factor of 0.5 give 60.
    return static_cast<float>(base + mRankExp) * HeroRankSpec::GetRankUseFactor(Id);
}

// ---- on trial ----

Ref<LimitHeroCardInfo> LimitHeroCardInfo::Parse(const SFSObject& data) {
    // Counts as the player's own, so ParseOnInit reports the post and office of a known kind to
    // the effect providers.
    const auto hero = Make<LimitHeroCardInfo>(SpecIdIn(data), EnumHeroDataSource::MySelf);
    hero->ParseOnInit(data);
    data.Read("disappear_time", hero->mEndTime).Read("quality", hero->Qulity);
    return hero;
}

// Compared in milliseconds, unlike the lending time above. At the very end time the hero can no
// longer be used.
bool LimitHeroCardInfo::CanUse() const { return mEndTime <= 0 || TimeHelper::GetWorldTimestampInMilliSec() < mEndTime; }
