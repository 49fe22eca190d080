/*
 * Reads an event's times and its map's width, raising a width below 50 to 50; the caller may
 * choose the end time's key.
 */
#include "player/controllers/IWorldMapSizeOverride.h"

#include "net/data/SFSObject.h"

void IWorldMapSizeOverride::TakeTimesAndWidth(const SFSObject& data, const char* endKey) {
    constexpr int32_t smallest = 50;
    data.TakeSeconds("start_time", StartTime).TakeSeconds("ready_time", ReadyTime).TakeSeconds(endKey, EndTime);
    data.Take("m_s", WorldMapWidth);
    WorldMapWidth = std::max(WorldMapWidth, smallest);  // also if the server has never told one
}
