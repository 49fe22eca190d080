#pragma once
// Helpers for the .cpp files of the planes' windows. No header includes this file.

#include "airforce/equipviews/EquipViewParts.h"
#include "airforce/views/PlaneItems.h"
#include "effects/BuffComputationSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"

namespace PlaneViews {

using EquipViews::Air;
using EquipViews::Item;

inline AfScienceDataProvider& AirResearch() { return Air().AfScienceDataProvider; }
inline bool IsTrial(const Ref<AirplaneInfo>& plane) { return Cast<LimitTimeAirplaneInfo>(plane) != nullptr; }
inline const char* UnitOf(const AfScienceModel& science) {
    enum { ShownAsPercentage = 1, ShownAsSeconds = 2 };
    switch (science.Config->Show) {
        case ShownAsPercentage: return "%";
        case ShownAsSeconds: return "s";
        default: return "";
    }
}

// Both show a toast; that of Refuse has an icon. Players are used to the icon of each message, so it stays as it is.
template <class Key, class... Args>
void Tell(Key key, const Args&... args) {
    ToastOf(key, args...);
}
template <class Key, class... Args>
void Refuse(Key key, const Args&... args) {
    UIManager::CreateCommonIconToast(Lang::GetString(key, args...));
}
void Explain(const std::string& title, const std::string& description);

// ---- he lacks something ----
void OfferManuals();
void OfferReformPack(const AirplaneInfo& plane);

}  // namespace PlaneViews
