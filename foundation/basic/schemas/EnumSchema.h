#pragma once
// Members of enumerations by the names that tables and servers use, and the facts that are noted on them.
//
//   EnumSchema<SkillAddType> schema([](const std::string& name) { return Without(name, "Type_"); });
//   schema.TryParseEnum("Aid", type);
//
//   MEMBER_FACTS(EnumBuildingType, BuildingGroup, {EnumBuildingType::Barrack, {1, 3}}, ...)     beside the enumeration
//   EnumAttributeSchema<EnumBuildingType, BuildingGroup>::GetAttributeByEnum(type)
//
// Only tests use them.

#include <unordered_map>

#include "engine/core/Callback.h"
#include "engine/core/Enum.h"
#include "engine/core/Sort.h"

template <class ENUM>
class EnumSchema {
public:
    explicit EnumSchema(const Function<std::string, std::string>& valueConvertor = {}) {
        std::vector<EnumName> members(NamesOf(ENUM()).begin(), NamesOf(ENUM()).end());
        SortByKey(members, [](const EnumName& each) { return static_cast<uint32_t>(each.value); });  // below 0: last
        for (const EnumName& each : members)  // of two with one name, the later counts
            mValues[valueConvertor ? valueConvertor(each.name) : each.name] = static_cast<ENUM>(each.value);
    }

    int32_t Count() const { return static_cast<int32_t>(mValues.size()); }
    bool IsNameDefined(const std::string& name) const { return mValues.count(name); }
    bool IsValueDefined(int32_t val) const { return IsNamed(static_cast<ENUM>(val)); }
    bool TryParseEnum(const std::string& val, ENUM& outputVal) const {
        auto found = mValues.find(val);
        outputVal = found == mValues.end() ? ENUM() : found->second;
        return found != mValues.end();
    }

private:
    std::unordered_map<std::string, ENUM> mValues;
};

#define MEMBER_FACTS(Enum, Fact, ...)                                          \
    inline std::span<const std::pair<Enum, Fact>> FactsOf(Enum, const Fact*) { \
        static const std::pair<Enum, Fact> facts[] = {__VA_ARGS__};            \
        return facts;                                                          \
    }

template <class ENUM, class ATTRIBUTE>
struct EnumAttributeSchema {
    static Ptr<const ATTRIBUTE> GetAttributeByEnum(ENUM val) {  // none when nothing is noted on it
        for (const auto& [member, fact] : FactsOf(ENUM(), static_cast<const ATTRIBUTE*>(nullptr)))
            if (member == val) return &fact;
        return nullptr;
    }
    static Ptr<const ATTRIBUTE> GetAttributeByEnum(int32_t value) {
        return GetAttributeByEnum(static_cast<ENUM>(value));
    }
};
