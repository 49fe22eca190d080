#pragma once
// Where short notices and the news line lie: each kind of page and scene leaves other places free.

#include <cstdint>

class UIItem;
enum class SceneType;
namespace TD {
class UIAbstract;
}

struct ToastPlaces {
    static ToastPlaces Now(bool isAnnouncing);  // isAnnouncing: there is news
    bool operator==(const ToastPlaces&) const = default;

    // From the lower edge, above the bubble of a new report: over the city and the map the queues lie at the top.
    static float AboveReport();

    bool IsLow = false;  // notices at the lower edge
    bool HasNewsLine = true;
    float Top = 0;           // of the notices, unless they are low, from the upper edge
    float Width = 624;       // of the notices, at most
    bool HideTitle = false;  // they are all that wide, so that no part of a page's title looks out beside them
    float NewsTop = 0;       // of the news line, if it lies apart from them
};

// What he looks at.
struct SeenPlace {
    static SeenPlace Now();
    bool operator==(const SeenPlace&) const = default;

    SceneType Scene;
    int32_t Page;         // the number of the window; 0: none is open
    const UIItem* Event;  // on the events' page
    int32_t Alert;        // as Page
    const TD::UIAbstract* TowersWindow;
    bool IsTowersGuideTalking;
    bool HasLowNotices;
};
