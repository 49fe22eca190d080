#pragma once
// What a kind of detector watches and shows.

#include "city/buildings/hud/BSDetector.h"
#include "ui/main/HudBuildingItems.h"

// The last number in the name of a bubble's node, by which the tutorial finds it.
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
    SoldierPromote,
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

// How long a click hides a bubble. Never: it doesn't come back before the building's next reload.
enum class EnumIgnoreTime { None = 0, Short_10s = 10, Never = -1 };
enum class StatePriority { Low = 0, Default = 1, High = 2, Top = 10 };

struct DetectorRow {
    struct BubbleLook {
        const char* Icon;  // empty: Dress gives it one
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
    void (*Switch)(BuildingLogic&, bool on) = nullptr;  // what it shows beside a bubble, or in its place
    void (*Dress)(BuildingLogic&, HudBuildingBubble&) = nullptr;
    bool (*Ignore)(BSDetector&) = nullptr;  // it stays as it is, untested

    static const DetectorRow& Of(DetectorKind kind);
};
