#pragma once
// Keeps count for a list that is searched and comes page by page: only the newest search counts, a page that comes twice
// counts once, and one that didn't come is asked for again.

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

class SearchPager {
public:
    // What a request is sent with, and what its reply brings back.
    struct Ticket {
        std::string Key;
        int32_t Page = 1;
        bool operator==(const Ticket&) const = default;
    };

    // None when that is what the list shows already.
    std::optional<Ticket> Search(const std::string& key) {
        if (shown && shown->Key == key && !wanted) return {};
        return wanted = Ticket{key, 1};
    }
    Ticket Next() {
        if (!wanted) wanted = shown ? Ticket{shown->Key, shown->Page + 1} : Ticket{};
        return *wanted;
    }
    // Whether the reply is the one that is waited for. With page 1 it replaces the list.
    bool Take(const Ticket& ticket) {
        if (wanted != ticket) return false;
        shown = std::exchange(wanted, {});
        return true;
    }

private:
    std::optional<Ticket> shown, wanted;
};
