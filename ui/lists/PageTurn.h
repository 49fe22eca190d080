#pragma once
// The player has switched to another tab: lists that are filled now start at their top.

class PageTurn {
public:
    explicit PageTurn(bool isOther = true) : mIsOther(isOther) { mUnderWay += mIsOther; }
    ~PageTurn() { mUnderWay -= mIsOther; }
    PageTurn(const PageTurn&) = delete;
    static bool IsUnderWay() { return mUnderWay > 0; }

private:
    static inline int mUnderWay = 0;
    const bool mIsOther;
};
