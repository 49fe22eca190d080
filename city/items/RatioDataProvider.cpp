/*
 * Finds the help page for an item or event: ParseFrom fills a map from the server's data, and
 * GetFaqId falls back on it when the event itself names no page.
 */
#include "city/items/RatioDataProvider.h"

#include "activities/framework/ActivitySystem.h"
#include "app/KelSystemManager.h"
#include "config/general/EventTables.h"
#include "net/data/SFSObject.h"

void RatioDataProvider::ParseFrom(const SFSObject& data) {
    const SFSObject pages = data.GetSFSObject("prob_show");
    if (!pages) return;
    for (const char* list : {"goods", "events"})
        for (const SFSObject& page : pages.GetSFSArray(list).Objects()) {
            // An entry that lacks either key is skipped, so the map holds nothing for it.
            if (page.ContainsKey("id") && page.ContainsKey("faq_id"))
                RatioMap.Set(page.EnsureGetInt("id"), page.EnsureGetUtfString("faq_id"));
        }
}

std::string RatioDataProvider::GetFaqId(int32_t id) const {
    const auto panel = Activity_PanelConfig::GetDataById(id);
    Ptr<ActivityInfo> event = panel ? GetActivityInfoByType(EnumActivityEventType{panel->Type}) : nullptr;
    return event && !event->FaQ_Id.empty() ? event->FaQ_Id : RatioMap.Get(id);
}
