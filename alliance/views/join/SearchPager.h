#pragma once
// Keeps track of a searchable list that arrives in pages: only the newest search counts, a page that arrives twice
// counts once, and a missing one is requested again.

#include <cstdint>
#include <optional>
#include <string>

class SearchPager {
public:
    // Identifies a request; its reply returns it.
    struct Ticket {
        std::string Key;
        int32_t Page = 1;
        bool operator==(const Ticket&) const = default;
    };

    // None when that is what the list shows already.
    std::optional<Ticket> Search(const std::string& key) {
        if (mShown && mShown->Key == key && !mWanted) return {};
        mWanted = Ticket{key, 1};
        return mWanted;
    }
    Ticket Next() {
        if (!mWanted) mWanted = mShown ? Ticket{mShown->Key, mShown->Page + 1} : Ticket{};
        return *mWanted;
    }
    // True if this is the expected reply. Page 1 replaces the list.
    bool Take(const Ticket& ticket) {
        if (mWanted != ticket) return false;
        mShown = mWanted;
        mWanted.reset();
        return true;
    }

private:
    std::optional<Ticket> mShown, mWanted;
};
