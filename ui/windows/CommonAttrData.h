/*
 * Plain data for the rows of an attribute table, with no drawing code. The rows share one counted
 * base, and their constructors pass a kind tag up to it, so the tags are const and fixed at
 * creation. RowsOfAttributes picks the cell by casting to these classes, not by reading the tags,
 * so a new subclass without an entry in its table there is drawn like its base class. Texts arrive
 * already formatted, and the rows compute nothing from them.
 */
#pragma once
// Rows for lists of attributes: those of planes and their equipment, of troops' weapons and of the lord's gems. A row's
// class decides which cell draws it.

#include <string>

#include "engine/core/Callback.h"
#include "engine/ui/text/TextAnchor.h"
#include "ui/style/StyleIds.h"

// AfIdentification, AfIdentifyPool and AfSerie are old: today's rows are of the kinds with "Equip".
// clang-format off
enum class EnumAttrType { None, Title, Content, EffectValue, Compare };
enum class EnumAttrTitleType { None, AirplaneTitle, AirplaneEquipTitle, TroopsWeaponAllianceTitle };
enum class EnumAttrEffectType { None, Normal, AfIdentification, AfIdentifyPool, AfSerie, AfEquipBase, AfEquipSerie,
                                AfEquipIdentify, AfEquipIdentifyPool };
enum class EnumAttrCompareType { Normal, EquipSerie };
// Says how the target compares with the source. None isn't the same as Equal: with Equal an empty
// text is shown as "--", with None it stays blank.
enum class EnumAttrCompareResultType { None = -1, Less, Equal, Greater };
// clang-format on

struct ICommonAttrData : Counted {
    explicit ICommonAttrData(EnumAttrType type) : AttrType(type) {}
    const EnumAttrType AttrType;
};
using AttrDataList = RefList<ICommonAttrData>;

// ---- titles ----

struct CommonAttrTitleData : ICommonAttrData {
    CommonAttrTitleData(EnumAttrTitleType type, std::string name)
        : ICommonAttrData(EnumAttrType::Title), TitleType(type), TitleName(std::move(name)) {}
    const EnumAttrTitleType TitleType;
    std::string TitleName;
    bool InitArrow = false;  // its section is unfolded
    // Left empty by the constructor, and the cell hides the control whose callback is empty.
    // Subclasses fill in those they need.
    Callback<> OnClickArrowAction, OnCLickGoBtnAction;
};

// The callbacks and the arrow state are assigned in the body because the base constructor only
// takes the type and the name. An empty onArrow or onGo hides that control.
struct AirplaneAttrTitleData : CommonAttrTitleData {
    AirplaneAttrTitleData(std::string name, Callback<> onArrow, Callback<> onGo, bool initArrow)
        : CommonAttrTitleData(EnumAttrTitleType::AirplaneTitle, std::move(name)) {
        OnClickArrowAction = std::move(onArrow);
        OnCLickGoBtnAction = std::move(onGo);
        InitArrow = initArrow;
    }
};

// Takes no go action, so OnCLickGoBtnAction stays empty and the cell hides its button.
struct TpAllianceAttrTitleData : CommonAttrTitleData {
    TpAllianceAttrTitleData(std::string name, Callback<> onArrow, bool initArrow)
        : CommonAttrTitleData(EnumAttrTitleType::TroopsWeaponAllianceTitle, std::move(name)) {
        OnClickArrowAction = std::move(onArrow);
        InitArrow = initArrow;
    }
};

// Adds no fields; it is a class of its own so that the cast finds the cell that shows only the
// text. Callbacks set on such a row have no effect, because that cell doesn't read them.
struct AfEquipTitleAttrData : CommonAttrTitleData {
    explicit AfEquipTitleAttrData(std::string name)
        : CommonAttrTitleData(EnumAttrTitleType::AirplaneEquipTitle, std::move(name)) {}
};

// ---- texts ----

struct CommonAttrContentData : ICommonAttrData {
    explicit CommonAttrContentData(std::string text, TextStyleEnum style = TextStyleEnum::White_Normal_,
                                   TextAnchor anchor = TextAnchor::MiddleCenter)
        : ICommonAttrData(EnumAttrType::Content),
          ContentText(std::move(text)),
          TextStyle(style),
          TextAnchorType(anchor) {}
    std::string ContentText;
    TextStyleEnum TextStyle;
    TextAnchor TextAnchorType;
};

// ---- effects ----

struct NormalEffectAttrData : ICommonAttrData {
    // The type is a parameter so that subclasses can pass their own tag through. A caller that
    // leaves it out gets Normal.
    NormalEffectAttrData(std::string name, std::string value, EnumAttrEffectType type = EnumAttrEffectType::Normal)
        : ICommonAttrData(EnumAttrType::EffectValue),
          EffectType(type),
          EffectName(std::move(name)),
          EffectValue(std::move(value)) {}
    // A delegating constructor can't initialise members itself, so EffectID is set in the body,
    // over its default of 0.
    NormalEffectAttrData(int32_t effectId, std::string name, std::string value)
        : NormalEffectAttrData(std::move(name), std::move(value)) {
        EffectID = effectId;
    }
    const EnumAttrEffectType EffectType;
    int32_t EffectID = 0;  // GameEffect; nothing reads it yet
    std::string EffectName, EffectValue;
};

struct AfEquipBaseAttrData : NormalEffectAttrData {
    // An empty addValue makes the cell hide the label of the added value.
    AfEquipBaseAttrData(std::string name, std::string value, std::string addValue = "",
                        EnumAttrEffectType type = EnumAttrEffectType::AfEquipBase)
        : NormalEffectAttrData(std::move(name), std::move(value), type), AddValue(std::move(addValue)) {}
    std::string AddValue;       // of the next level
    // Binding clears it, so drawing changes the row. Whoever raises the level sets it again for
    // the next animation.
    bool HasJustRisen = false;  // the row shows this once
};

struct AfEquipIdentifyAttrData : AfEquipBaseAttrData {
    // The colour comes before addValue here, as only addValue has a default.
    AfEquipIdentifyAttrData(std::string name, std::string value, int32_t color, std::string addValue = "")
        : AfEquipBaseAttrData(std::move(name), std::move(value), std::move(addValue),
                              EnumAttrEffectType::AfEquipIdentify),
          ColorValue(color) {}
    // From 1 to 5 it also picks an icon, so 3 gives icon_attribute_color_3. Other values, such as
    // 0, hide the icon.
    int32_t ColorValue;  // its quality
};

struct AfEquipIdentifyPoolAttrData : NormalEffectAttrData {
    // The range takes the place of the value. No cell is listed for this class, so the one for
    // NormalEffectAttrData draws it as a name and a text.
    AfEquipIdentifyPoolAttrData(std::string name, std::string range)
        : NormalEffectAttrData(std::move(name), std::move(range), EnumAttrEffectType::AfEquipIdentifyPool) {}
};

struct AfEquipSerieAttrData : NormalEffectAttrData {
    AfEquipSerieAttrData(std::string name, std::string value, bool enable = true, bool realValue = false)
        : NormalEffectAttrData(std::move(name), std::move(value), EnumAttrEffectType::AfEquipSerie),
          IsEnable(enable),
          ShowRealValue(realValue) {}
    bool IsEnable;       // the tier is reached
    // AddTierRow then refuses the row and the plain cell takes it, so IsEnable no longer changes
    // how it looks.
    bool ShowRealValue;  // it is drawn as a plain effect
};

// ---- comparisons ----

struct CommonAttrCompareData : ICommonAttrData {
    // The result isn't worked out from the texts, which are already formatted. The caller compares
    // the numbers and must pass a result that agrees with them.
    CommonAttrCompareData(std::string name, std::string source, std::string target, EnumAttrCompareResultType result,
                          EnumAttrCompareType type = EnumAttrCompareType::Normal)
        : ICommonAttrData(EnumAttrType::Compare),
          CompareType(type),
          EffectName(std::move(name)),
          SourceString(std::move(source)),
          TargetString(std::move(target)),
          CompareResultResult(result) {}
    const EnumAttrCompareType CompareType;
    std::string EffectName, SourceString, TargetString;
    EnumAttrCompareResultType CompareResultResult;
};

// The result still decides the arrow and the "--", but the colours come from the two flags.
struct AfChangeEquipSerieCompareAttrData : CommonAttrCompareData {
    AfChangeEquipSerieCompareAttrData(std::string name, std::string source, std::string target,
                                      EnumAttrCompareResultType result, bool sourceEnable, bool targetEnable)
        : CommonAttrCompareData(std::move(name), std::move(source), std::move(target), result,
                                EnumAttrCompareType::EquipSerie),
          SourceEnablue(sourceEnable),
          TargetEnable(targetEnable) {}
    bool SourceEnablue, TargetEnable;  // the tier is reached on that side
};
