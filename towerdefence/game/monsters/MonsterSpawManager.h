#pragma once
// Sends a stage's monsters on their way, and counts them.

#include <limits>
#include <string_view>
#include <vector>

namespace TD {

// A wave: start+monster+count+interval+path+hit points+money+from+to+from+to
// The last four are the bounds between which two materials are drawn. Each monster carries them and its money, but
// nothing in the game depends on the three.
struct SpawData {
    float m_StartTime = 0, m_SpawInterval = 0;  // seconds; the start is battle time
    int32_t m_MonsterCfgId = 0, m_Count = 0, m_PathId = 0;
    double m_HP = 0;
    int64_t m_Money = 0, m_TuLiao = 0, m_SuLiao = 0;

    // ---- how far it is ----
    float m_LastSpawTime = 0;     // battle time
    int32_t m_LastSpawCount = 0;  // how many have come

    static SpawData Parse(std::string_view entry);
};

class MonsterSpawManager {
public:
    void Init(std::string_view spaw_monsters);
    void Update();
    void Destroy() { mWaves.clear(); }
    float GetSpawWaitTime() const { return mNextWaveTime; }  // battle time of the next wave, or of the last

    int32_t m_DeadCount = 0, m_AllCount = 0;

private:
    void SendMonster(SpawData& wave);

    std::vector<SpawData> mWaves;  // by start
    int32_t mLastWave = 0;
    float mNextWaveTime = std::numeric_limits<float>::max();
};

}  // namespace TD
