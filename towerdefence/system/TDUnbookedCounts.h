#pragma once
// What a battle counts for the server: the save has the totals that the server hasn't booked yet. Each count is sent
// only once, even if requests overlap:
//
//   counts = Send()     all that isn't underway yet. Then one of these:
//   Book(counts)        the server has booked them
//   Refuse(counts)      it hasn't: the next request sends them again
//   Lose(counts)        nobody knows: they aren't sent again, and the server's next answer covers them

#include <cstdint>

struct SaveData;

class TDUnbookedCounts {
public:
    struct Counts {
        int32_t spent = 0, recycled = 0, kills = 0, merges = 0;
        bool operator==(const Counts&) const = default;
    };

    explicit TDUnbookedCounts(SaveData& save) : mSave(save) {}

    bool HasUnsent() const { return Unsent() != Counts(); }
    Counts Send();
    void Book(const Counts& sent);
    void Refuse(const Counts& sent);
    void Lose(const Counts& sent);
    void BeginFoodAnew();  // with the server's new stock

private:
    static void Add(Counts& counts, const Counts& other, int32_t sign);
    Counts Unsent() const;
    void Forget(const Counts& counts);

    SaveData& mSave;
    Counts mUnderway;
    Counts mLost;  // a part of mUnderway
};
