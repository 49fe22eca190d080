#pragma once
// While one exists, the player has switched to another tab: lists that are filled then start at their top. `isTurned`
// is false if he has chosen the same tab again.

class PageTurn {
public:
    explicit PageTurn(bool isTurned = true) : mIsTurned(isTurned) { mUnderWay += mIsTurned; }
    ~PageTurn() { mUnderWay -= mIsTurned; }
    PageTurn(const PageTurn&) = delete;
    static bool IsUnderWay() { return mUnderWay > 0; }

private:
    static inline int mUnderWay = 0;
    const bool mIsTurned;
};
