#pragma once
// The kinds of detectors: what each checks and shows.

#include "city/buildings/hud/BSDetector.h"
#include "ui/main/HudBuildingItems.h"

// The last number in the name of a bubble's node. The tutorial finds the bubble by it.
enum class BuildingBubbleType {
    None = 0,
    FreeSpeedUp,
    CollectArmy,
    CollectRes,
    SignInLottery,
    AllianceHelp,
    BussinessMen,
    HelpAndSupport,
    HelpMe,
    RebuildProduct,
    RTS,
    SoldierPromote,  // no bubble has it; it keeps the numbers behind it
    WallFire,
    Recruit,
    BuildingStorage,
    Prison,
    HeroOfficer,
    HeroGuard,
    BigBook,
    FlyFish,
    Vote
};

// How long a click hides a bubble. Never: until the building is reloaded.
enum class EnumIgnoreTime { None = 0, Short_10s = 10, Never = -1 };
enum class StatePriority { Low = 0, Default = 1, High = 2, Top = 10 };

struct DetectorRow {
    struct BubbleLook {
        const char* Icon;  // empty: set by Dress
        BuildingBubbleType Root;
        BubbleStyleType Style = BubbleStyleType::Normal;
        BubbleTriggerTypeWhenTargetClick Trigger = BubbleTriggerTypeWhenTargetClick::DoNothing;
    };

    DetectorKind Kind;
    bool (*CanShow)(BSDetector&);
    std::optional<BubbleLook> Bubble;
    void (*Click)(BSDetector&) = nullptr;
    EnumIgnoreTime IgnoreTime = EnumIgnoreTime::Short_10s;
    StatePriority Priority = StatePriority::Default;
    StateCheckerGroup Group = StateCheckerGroup::Bubble;
    void (*Switch)(BuildingLogic&, bool on) = nullptr;  // shows something else than a bubble, or in addition
    void (*Dress)(BuildingLogic&, HudBuildingBubble&) = nullptr;
    bool (*KeepsState)(BSDetector&) = nullptr;  // true: it stays shown or hidden, without a check

    static const DetectorRow& Of(DetectorKind kind);
};
