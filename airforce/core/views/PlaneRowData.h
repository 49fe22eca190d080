#pragma once
// The rows of the planes' other lists: the effects of cores, of the board, of equipment and of its exchange.
// Only those of cores are shown so far.

#include <optional>

#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "engine/text/Format.h"
#include "ui/cells/InfoDetailCell.h"
#include "ui/style/StyleIds.h"

// ---- cores ----

struct AirplaneCoreCellBase : InfoDetailsInfo, IDetailsIcon {
    AirplaneCoreCellBase(std::string icon, std::string name, float value)
        : IconStr(std::move(icon)), NameStr(std::move(name)), CurValue(value) {}
    std::string IconStr, NameStr;
    float CurValue;

    std::string GetDetailsStr() const override { return NameStr; }
    std::string GetIconStr() const override { return IconStr; }
    static std::string Percent(float value) { return Format("{0:F1}%", value); }
};

struct AirplaneUpgradeCoreCellData : AirplaneCoreCellBase, IDetailsTwoValue {
    AirplaneUpgradeCoreCellData(std::string icon, std::string name, float value, float next)
        : AirplaneCoreCellBase(std::move(icon), std::move(name), value), NextValue(next) {}
    float NextValue;

    std::string GetFirValue() const override { return Percent(CurValue); }
    std::string GetSecValue() const override { return Percent(NextValue); }
};

struct AirplaneUpgradeCoreCellMaxData : AirplaneCoreCellBase, IDetailsOneValue {
    using AirplaneCoreCellBase::AirplaneCoreCellBase;
    std::string GetValueStr() const override { return Percent(CurValue); }
};

// ---- the board ----

enum class AirforceAttribute_Show { None = -1, Percent = 1, Minute = 2 };

struct AirforceComponetEffectInfo {
    AirforceAttribute_Show mShowType = AirforceAttribute_Show::Percent;
    std::string mIconStr, mNameStr, mEffectID, mValueStr;
    TextStyleEnum LabelStyle = TextStyleEnum::KEL_Blue_W3_Small_;
    bool BGVisible = false;
};

// ---- equipment ----

// A title, or with the type `Data` an effect, whose cell shows the optional values that are set.
struct AirforceEquipAttributeInfo {
    enum class EnumShowType { None = -1, Base = 1, Suit, Identification, UnIdentification, AllIdentification, Data };
    struct Series {
        bool IsEquipInUse = false;
        int32_t SeriesNeedNum = 0;
        bool SeriesEnable = false;
    };

    EnumShowType ShowType = EnumShowType::None;
    std::string TitleValueStr;
    int32_t EffectID = 0;
    int32_t EffectTag = -1;    // nothing needs it yet
    int32_t EffectFilter = 0;  // the effect that is highlighted
    bool IsInfoView = false, IsPercent = false;
    std::optional<float> EffectValue, AddValue;
    std::optional<float> MinValue, MaxValue;          // of an effect that isn't identified yet
    std::optional<int32_t> IdentificationEffectType;  // its quality
    std::optional<Series> SeriesEffectType;
};

struct AfEqiupIdentificationPoolAttributeInfo {
    int32_t EffectId = 0;
    float EffectMinValue = 0, EffectMaxValue = 0;
};

struct AirplaneEquipChangeEffectInfoModel {
    enum class EnumShowType { None = -1, Arrow, Title_Base, Title_Series, Title_Identification, Data };

    EnumShowType ShowType = EnumShowType::None;
    int32_t EffectID = 0;
    float Value1 = 0, Value2 = 0;  // with the piece that is worn, and with the candidate
    std::optional<bool> SeriesEffectEnable;
};

struct Vertical2AirplaneEquipMode {
    Ref<AirplaneEquipInfo> First, Second;
};
