#pragma once
// The ids of the styles of texts and buttons; templates and other data contain them as names or numbers.
// content/ui/uicommon/res/styles.asset defines what they look like.

#include "engine/core/Enum.h"

// Families of five sizes: TextStyleEnum::White_Medium_. A family's first id is five times its place in the list.
// NAMED_ENUM can't take families itself: they must be written out before it sees them.
#define TEXT_STYLE_FAMILY(Name) Name##_Huge_, Name##_Large_, Name##_Medium_, Name##_Normal_, Name##_Small_
#define NAMED_ENUM_OF_FAMILIES(Enum, ...) NAMED_ENUM(Enum, __VA_ARGS__)

// clang-format off
NAMED_ENUM_OF_FAMILIES(TextStyleEnum,
    TEXT_STYLE_FAMILY(Grande_Title), TEXT_STYLE_FAMILY(Tab_ON), TEXT_STYLE_FAMILY(Tab_OFF),
    TEXT_STYLE_FAMILY(Medium_Banner_Title), TEXT_STYLE_FAMILY(Linen_Window_text),
    TEXT_STYLE_FAMILY(Blue_Button), TEXT_STYLE_FAMILY(Green_Button), TEXT_STYLE_FAMILY(Yellow_Button),
    TEXT_STYLE_FAMILY(B_Btn), TEXT_STYLE_FAMILY(G_Btn), TEXT_STYLE_FAMILY(Y_Btn),
    TEXT_STYLE_FAMILY(Red_Button), TEXT_STYLE_FAMILY(R_Btn),
    TEXT_STYLE_FAMILY(Golden_Title), TEXT_STYLE_FAMILY(Linen_Window_STAMP), TEXT_STYLE_FAMILY(Golden_Text_R),
    TEXT_STYLE_FAMILY(Brown), TEXT_STYLE_FAMILY(Weak_Brown_STAMP),
    TEXT_STYLE_FAMILY(Dark_Brown), TEXT_STYLE_FAMILY(Dark_Brown_STAMP),
    TEXT_STYLE_FAMILY(WhiteYellow), TEXT_STYLE_FAMILY(White), TEXT_STYLE_FAMILY(WhiteBlue),
    TEXT_STYLE_FAMILY(PinkBlue), TEXT_STYLE_FAMILY(GrayBlue), TEXT_STYLE_FAMILY(GrayYellow),
    TEXT_STYLE_FAMILY(WeakBlue), TEXT_STYLE_FAMILY(WeakYellow), TEXT_STYLE_FAMILY(ProcessText_22),
    TEXT_STYLE_FAMILY(Gray_Button), TEXT_STYLE_FAMILY(Mid_Green), TEXT_STYLE_FAMILY(Mail_Weak),
    TEXT_STYLE_FAMILY(New_Red), TEXT_STYLE_FAMILY(New_Green), TEXT_STYLE_FAMILY(Style),
    TEXT_STYLE_FAMILY(KEL_White), TEXT_STYLE_FAMILY(KEL_White_Y1), TEXT_STYLE_FAMILY(KEL_White_Y2),
    TEXT_STYLE_FAMILY(KEL_White_W1), TEXT_STYLE_FAMILY(KEL_White_W2), TEXT_STYLE_FAMILY(KEL_White_Y3),
    TEXT_STYLE_FAMILY(KEL_White_G1), TEXT_STYLE_FAMILY(KEL_White_G2),
    TEXT_STYLE_FAMILY(KEL_Yellow), TEXT_STYLE_FAMILY(KEL_Yellow_W1), TEXT_STYLE_FAMILY(KEL_Yellow_W2),
    TEXT_STYLE_FAMILY(KEL_Yellow_W3),
    TEXT_STYLE_FAMILY(KEL_Red), TEXT_STYLE_FAMILY(KEL_Red_W1), TEXT_STYLE_FAMILY(KEL_Red_W2),
    TEXT_STYLE_FAMILY(KEL_Red_W3),
    TEXT_STYLE_FAMILY(KEL_Blue), TEXT_STYLE_FAMILY(KEL_Blue_W1), TEXT_STYLE_FAMILY(KEL_Blue_W2),
    TEXT_STYLE_FAMILY(KEL_Blue_W3), TEXT_STYLE_FAMILY(KEL_Blue_W4),
    TEXT_STYLE_FAMILY(KEL_Green), TEXT_STYLE_FAMILY(KEL_Green_W1), TEXT_STYLE_FAMILY(KEL_Green_W2),
    TEXT_STYLE_FAMILY(KEL_Green_W3), TEXT_STYLE_FAMILY(KEL_Green_W4),
    TEXT_STYLE_FAMILY(KEL_Black), TEXT_STYLE_FAMILY(KEL_Black_R1), TEXT_STYLE_FAMILY(KEL_Black_G1),
    TEXT_STYLE_FAMILY(KEL_Black_Y1), TEXT_STYLE_FAMILY(KEL_Black_R2), TEXT_STYLE_FAMILY(KEL_Gray),
    KEL_Black_R1_Test)

// No style has the numbers 4 to 7. The others keep theirs, as data contain them.
NAMED_ENUM(ButtonStyleEnum,
    LargeButtonNormalGreen, LargeButtonNormalRed, LargeButtonNormalYellow, LargeButtonNormalBlue,
    IconButtonMore = 8, IconButtonReturn, IconButtonSquareEmpty, IconButtonSquareBack, IconButtonSquareClose,
    IconButtonSquareHelp, IconButtonSquareChat, IconButtonSquareSmallClose, IconButtonSquareSmallWaring,
    IconButtonSquareSmallEmpty, IconButtonSquareSmallHelp, LargeTab, SmallTab, IconButtonSquareSetting,
    IconButtonSquareReset, SpecialButtonBlue, IconButtonRedBack, IconButtonSpeed, IconButtonGreenMore,
    IconButtonArrowUp, IconButtonArrowDown, IconButtonDecompose, IconButtonOfficeEffect, SmallTextButtonGreen,
    SmallTextButtonRed, SmallTextButtonYellow, SmallTextButtonBlue, IconButtonEdit, IconButtonSocial,
    ToggleButtonSquareGreen, ToggleButtonSwithch)
// clang-format on

constexpr TextStyleEnum NoTextStyle{-1};
constexpr ButtonStyleEnum NoButtonStyle{-1};

// A colour laid over that of a text's style.
enum class EnumTextStyleColorOverride : int32_t { None = 0, Warning = 1, Green = 2, Gray = 3, White = 4 };
ENUM_NAMES(EnumTextStyleColorOverride, None, Warning, Green, Gray, White)
inline EnumTextStyleColorOverride WarnIf(bool isSo) {
    return isSo ? EnumTextStyleColorOverride::Warning : EnumTextStyleColorOverride::None;
}
