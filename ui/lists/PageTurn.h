#pragma once
// The player has turned to another tab: the lists that are filled meanwhile begin at their top.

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
