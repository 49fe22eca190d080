#include "player/controllers/IWorldMapSizeOverride.h"

#include "net/data/SFSObject.h"

void IWorldMapSizeOverride::TakeTimesAndWidth(const SFSObject& data, const char* endKey) {
    constexpr int32_t smallest = 50;
    const auto takeTime = [&](const char* key, int64_t& seconds) {
        if (const SFSValue time = data.GetData(key)) seconds = time.ToLong() / 1000;
    };
    takeTime("start_time", StartTime);
    takeTime("ready_time", ReadyTime);
    takeTime(endKey, EndTime);
    data.Take("m_s", WorldMapWidth);
    WorldMapWidth = std::max(WorldMapWidth, smallest);  // also if the server has never told one
}
