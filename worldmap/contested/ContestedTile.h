#pragma once
// Buildings of the map that players fight for. Their models are IContestedTiles, which report their state; everything
// that shows them follows it. A new kind derives from
//
//   ContestedTileRender       its body under a shield, and the plates over and below it
//   BigMapThroneTileView      what a tap opens: its holder, and what there is to do
//   ContestedTileStatusView   the window behind "Info"
//
// and the cross defence (CrossDefend.h) is the one to copy.

#include "engine/core/Ref.h"
#include "ui/style/StyleIds.h"

class CountdownLabel;
class StyledText;

enum class EnumSmallThroneInfoStatus { Protect = 0, Battle, Occupied, Idle };

// The state that a building's plate and its window show.
struct ContestState {
    std::string Title;  // empty: nothing, and there is no plate
    TextStyleEnum Style = TextStyleEnum::White_Normal_;
    int64_t EndTime = 0, StartTime = 0;  // a time that runs down, or up; world milliseconds, 0 for none

    bool operator==(const ContestState&) const = default;
    static ContestState Of(EnumSmallThroneInfoStatus status, int64_t endTime);
    void ShowOn(StyledText& title, CountdownLabel& time) const;
};

struct IContestedTile {
    virtual ~IContestedTile() = default;
    virtual ContestState State() const = 0;
    virtual bool IsShielded() const = 0;
};
