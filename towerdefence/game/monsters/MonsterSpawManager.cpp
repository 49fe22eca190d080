/*
 * Sends the monsters of a stage in waves. Init parses the waves, sorts them by start and adds up
 * their monsters; Update then sends those that are due and announces each wave once. DamageCal
 * compares m_DeadCount with m_AllCount to tell whether the battle is won, so both must stay exact.
 */
#include "towerdefence/game/monsters/MonsterSpawManager.h"

#include "engine/core/Random.h"
#include "engine/core/Sort.h"
#include "engine/math/Round.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/ui/RenderAPI.h"

namespace TD {

SpawData SpawData::Parse(std::string_view entry) {
    // The last two names each stand for the first of a pair, the least and the most: fields 7 and
    // 8, then 9 and 10.
    enum Field {
        Start,
        MonsterId,
        Count,
        Interval,
        PathId,
        HitPoints,
        MoneyOfEach,
        TuLiaoFrom,
        SuLiaoFrom = TuLiaoFrom + 2
    };
    const std::vector<std::string_view> fields = Split(entry, '+');
    const auto number = [&](size_t at) {
        // A missing field quietly counts as 0; one that can't be read does too, but is logged.
        const std::optional<double> value = at < fields.size() ? ParseNumber<double>(fields[at]) : 0;
        if (!value) Log::Error("a wave has something that is no number: {0}", entry);
        return value.value_or(0);
    };
    const auto integer = [&](size_t at) { return Truncate32(number(at)); };
    const auto randomBetween = [&](size_t at) {
        return at + 1 < fields.size() ? Random::Range(integer(at), integer(at + 1) + 1) : 0;
    };
    return {.m_StartTime = Seconds(integer(Start)),
            .m_SpawInterval = Seconds(integer(Interval)),
            .m_MonsterCfgId = integer(MonsterId),
            .m_Count = integer(Count),
            .m_PathId = integer(PathId),
            .m_HP = number(HitPoints),
            .m_Money = Truncate64(number(MoneyOfEach)),
            .m_TuLiao = randomBetween(TuLiaoFrom),
            .m_SuLiao = randomBetween(SuLiaoFrom)};
}

void MonsterSpawManager::Init(std::string_view spaw_monsters) {
    m_DeadCount = m_AllCount = mLastWave = 0;
    mWaves.clear();
    for (std::string_view entry : Split(spaw_monsters, '|'))
        m_AllCount += mWaves.emplace_back(SpawData::Parse(entry)).m_Count;
    // Update stops at the first wave that is still to come, so the starts must ascend.
    SortBy(mWaves, [](const SpawData& a, const SpawData& b) { return a.m_StartTime < b.m_StartTime; });
}

void MonsterSpawManager::Update() {
    const float now = BattleManager::GetBattleTime();
    for (int32_t waveNumber = 1; waveNumber <= std::ssize(mWaves); ++waveNumber) {
        SpawData& wave = mWaves[waveNumber - 1];
        if (wave.m_StartTime > now) {
            mNextWaveTime = wave.m_StartTime;
            return;
        }
        // A wave that starts at 10 with an interval of 2 sends at about 10, 12 and 14. Each call
        // sends at most one monster per wave, so a long frame delays them instead of bunching
        // them.
        if (wave.m_LastSpawCount < wave.m_Count &&
            (wave.m_LastSpawCount == 0 || now - wave.m_LastSpawTime >= wave.m_SpawInterval))
            SendMonster(wave);
        if (mLastWave >= waveNumber) continue;
        mLastWave = waveNumber;
        RenderAPI::GRenderEvent().OnWaveChanged.Invoke(waveNumber);
    }
}

void MonsterSpawManager::SendMonster(SpawData& wave) {
    // Counted before Create, so that a monster that can't be made isn't tried again. The total
    // then shrinks, and victory doesn't wait for it: of 13, 12 deaths are enough.
    ++wave.m_LastSpawCount;
    wave.m_LastSpawTime = BattleManager::GetBattleTime();
    if (Monster::Create(wave)) return;
    --m_AllCount;
    // It may have been all that was missing.
    BattleManager::GetBattle()->GetCounterManager()->AddCounter(/*intervalMs=*/0, /*count=*/1,
                                                                [] { DamageCal::FinishIfWon(); });
}

}  // namespace TD
