/*
 * Combines and prints amounts along with the contributions they came from. The operators compute
 * the two parts separately and start from a fresh value, so the result has no calculation type and
 * a source list of its own, filled only while BuffComputationSystem::IsShowBuffResource is set.
 * AddEffectSource and RemoveEffectSource, in contrast, change the list in place, and every copy
 * that shares it sees the change. ToString puts the numbers and GetSourceDesc of each nonzero
 * source into one text.
 */
#include "effects/EffectValue.h"

#include <algorithm>

#include "effects/BuffComputationSystem.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"

namespace {

// Compares in single precision: a double too small for a float, such as 1e-50, counts as 0.
bool IsZeroSingle(double value) { return static_cast<float>(value) == 0; }

// For developers and testers: these names are never translated.
struct SourceName {
    GESourceType type;
    const char* name;
};
constexpr SourceName sourceNames[] = {
    {GESourceType::None, "无"},
    {GESourceType::INIT, "初始默认effect"},
    {GESourceType::SCIENCE, "科技"},
    {GESourceType::SCIENCE_ROOT, "科技额外效果"},
    {GESourceType::VIP, "VIp"},
    {GESourceType::STATUS, "status"},
    {GESourceType::ARMY_HEIGTHEN, "士兵强化"},
    {GESourceType::CRAZY_ROBOT, "机器人"},
    {GESourceType::ALLIANCE_SCIENCE, "联盟科技"},
    {GESourceType::AIRFORCE_EQUIP, "空军装备"},
    {GESourceType::ALADDIN, "阿拉丁"},
    {GESourceType::BUILDING, "建筑BUFF"},
    {GESourceType::HERO_SPECIALZED_SKILL, "英雄天赋BUFF"},
    {GESourceType::KINGDOM_POSITION, "王国职位"},
    {GESourceType::MONTH_CARD, "月卡"},
    {GESourceType::NEW_WORLD_EFFECT, "新世界buff"},
    {GESourceType::OLD_ROBOT, "旧机器人buff"},
    {GESourceType::PRIVILEGE_PACK, "特权"},
    {GESourceType::PROFESSION, "职业"},
    {GESourceType::STRONGHOLD, "据点"},
    {GESourceType::TERRITORY, "联盟领地"},
    {GESourceType::TIMESPACE, "时空飞船"},
    {GESourceType::TRAIN_GIFT, "小火车"},
    {GESourceType::WORLD_EFFECT, "世界buff"},
    {GESourceType::LORD_TALENT_EFFECT, "君主天赋"},
    {GESourceType::KING_BLESSING_EFFECT, "王者赐福活动"},
    {GESourceType::BUILDING_LEVEL, "建筑等级"},
    {GESourceType::MILITARY_DEFEND, "军事要塞"},
    {GESourceType::HERO_WEAPON, "英雄武器"},
    {GESourceType::FOUR_KINGDOMS, "四雄争霸"},
    {GESourceType::BORDER_PERMANENT, "皮肤永久 buff"},
    {GESourceType::TROOP_DESIGN, "武装改造"},
    {GESourceType::HERO_OFFICE, "指挥"},
    {GESourceType::CHRISTMAS_COLLECT, "圣诞收集册"},
    {GESourceType::HERO_OFFICER, "指挥"},
    {GESourceType::FUNBUILD_UP, "建筑自身提升效果"},
    {GESourceType::HERO_MARCH, "英雄出征行为效果"},
};

}  // namespace

const char* EffectSource::GetDebugSourceName(GESourceType type) {
    // A linear search is enough for debug texts. Types without a row, such as HERO_GARRISON, and
    // numbers outside the enum end at "N/A".
    for (const SourceName& each : sourceNames)
        if (each.type == type) return each.name;
    return "N/A";
}

// SourceType, Category and CustomDesc don't matter here: a fully described source with no amount
// is zero, and ToString leaves it out.
bool EffectSource::IsZero() const { return LongValue == 0 && IsZeroSingle(DoubleValue); }

std::string EffectSource::GetSourceDesc() const {
    if (!CustomDesc.empty()) return CustomDesc;
    // Generic because each category has an enum type of its own. The number follows the name
    // because the same number can mean different things in different enums.
    auto describe = [](const char* format, auto effect) {
        return Format(format, EnumText(effect), static_cast<int32_t>(effect));
    };
    switch (Category) {
        case EffectCategory::kGameEffect:
            // None has a name in the table, too, but here it gives way to the general prefix.
            if (SourceType == GESourceType::None) return describe("通用_{0}({1})", GameEffect);
            return GetDebugSourceName(SourceType) + describe("_{0}({1})", GameEffect);
        case EffectCategory::kOfficeEffect: return describe("指挥_{0}({1})", OfficeEffect);
        case EffectCategory::kGarrisonEffect: return "驻防_" + EnumText(GardArea) + describe("_{0}({1})", SkillAddType);
        case EffectCategory::kBuildLevelEffect: return describe("建筑等级特权_{0}({1})", BuildLevelEffect);
        case EffectCategory::kFunBuildEffect: return describe("建筑效果_{0}({1})", FunBuildEffect);
        case EffectCategory::kHeroMarchEffect: return describe("英雄出征_{0}({1})", HeroMarchEffect);
        default: return "NoValidCategory";
    }
}

EffectValue EffectValue::InvalidValue() {
    EffectValue value;
    // Only the integer part carries the mark, and IsInValid looks only there. Adding a value with
    // a nonzero LongValue therefore loses it.
    value.LongValue = INVALID_EFFECT_VALUE;
    return value;
}

// Both parts must be zero by themselves: LongValue 1 with DoubleValue -1 sums to 0 but isn't zero
// here.
bool EffectValue::IsZero() const { return LongValue == 0 && IsZeroSingle(DoubleValue); }
// Only the double part is converted, so a LongValue above 2^53 stays exact, unlike in
// GetSumValue_Double.
int64_t EffectValue::GetSumValue_Long() const { return LongValue + Truncate64(DoubleValue); }

EffectValue EffectValue::operator+(const EffectValue& b) const {
    // For example, (double 0.5, long 3) + (double 1.5, long 2) gives (2.0, 5).
    EffectValue sum(DoubleValue + b.DoubleValue);
    sum.LongValue = LongValue + b.LongValue;
    if (BuffComputationSystem::IsShowBuffResource) {
        sum.MergeEffectSource(*this);
        sum.MergeEffectSource(b);
    }
    return sum;
}

EffectValue EffectValue::operator-(const EffectValue& b) const {
    EffectValue difference(DoubleValue - b.DoubleValue);
    difference.LongValue = LongValue - b.LongValue;
    if (BuffComputationSystem::IsShowBuffResource) {
        difference.MergeEffectSource(*this);
        // Must follow the merge, since it takes entries out of the list that the merge has just
        // built.
        difference.RemoveEffectSource(b);
    }
    return difference;
}

// Nobody multiplies amounts yet.
EffectValue EffectValue::operator*(const EffectValue& b) const {
    EffectValue product;
    // 5 times 0 gives 5, in either order. If both are zero, `other` is b and the product stays 0.
    if (IsZero() || b.IsZero()) {
        const EffectValue& other = IsZero() ? b : *this;
        product.DoubleValue = other.DoubleValue;
        product.LongValue = other.LongValue;
    } else {
        product.DoubleValue = DoubleValue * b.DoubleValue;
        product.LongValue = LongValue * b.LongValue;
    }
    if (BuffComputationSystem::IsShowBuffResource) {
        product.MergeEffectSource(*this);
        product.MergeEffectSource(b);
    }
    return product;
}

const std::vector<EffectSource>& EffectValue::GetEffectSource() const& {
    // A value without a list must still return a reference, so all such values share this empty
    // vector.
    static const std::vector<EffectSource> none;
    return mSources ? *mSources : none;
}

void EffectValue::AddEffectSource(EffectSource source) {
    // Created on first use, so values without sources never allocate a list.
    if (!mSources) mSources = std::make_shared<std::vector<EffectSource>>();
    mSources->push_back(std::move(source));
}

void EffectValue::MergeEffectSource(const EffectValue& other) {
    const std::vector<EffectSource> added = other.GetEffectSource();  // a copy: both may share one list
    // Appending can reallocate the vector, which would break a loop over the same list. Merging a
    // value into itself doubles its entries.
    for (const EffectSource& source : added) AddEffectSource(source);
}

void EffectValue::RemoveEffectSource(const EffectValue& other) {
    const std::vector<EffectSource> removed = other.GetEffectSource();  // a copy, here, too
    for (const EffectSource& source : removed) {
        if (!mSources) return;
        // Equality covers every field, amounts included, so a source with the same effect but
        // another amount isn't a match. Of several equal entries only the first goes.
        auto found = std::find(mSources->begin(), mSources->end(), source);
        if (found != mSources->end()) mSources->erase(found);
    }
}

std::string EffectValue::ToString() const {
    std::string text = Format("iVal:{0} fVal:{1}", LongValue, FloatValue());
    // Sources that cancel out, such as 5 and -5, aren't listed either, because the total is zero.
    if (!BuffComputationSystem::IsShowBuffResource || GetEffectSource().empty() || IsZero()) return text;
    text += "\nSource:\n";
    for (const EffectSource& source : GetEffectSource())
        if (!source.IsZero())
            text +=
                Format("\n{0} iVal={1} fVal={2:#.##}", source.GetSourceDesc(), source.LongValue, source.DoubleValue);
    return text;
}
