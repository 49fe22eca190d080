#pragma once
// Keeps track of a searchable list that arrives in pages: only the newest search counts, a page that arrives twice
// counts once, and a missing one is requested again.

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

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
        if (shown && shown->Key == key && !wanted) return {};
        return wanted = Ticket{key, 1};
    }
    Ticket Next() {
        if (!wanted) wanted = shown ? Ticket{shown->Key, shown->Page + 1} : Ticket{};
        return *wanted;
    }
    // True if this is the expected reply. Page 1 replaces the list.
    bool Take(const Ticket& ticket) {
        if (wanted != ticket) return false;
        shown = std::exchange(wanted, {});
        return true;
    }

private:
    std::optional<Ticket> shown, wanted;
};
