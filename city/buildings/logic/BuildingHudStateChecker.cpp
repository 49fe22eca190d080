#include "city/buildings/logic/BuildingHudStateChecker.h"

#include "city/buildings/BuildingLogic.h"
#include "city/buildings/logic/BuildingSpec.h"

void BuildingHudStateChecker::InitCheckers() {
    detectors = BuildingSpecs::GetSpec(target.BModel()->Type).GetDetectorChecker(target);
}

// A detector may change the building, and with it this list.
void BuildingHudStateChecker::OnTick() {
    for (size_t i = 0; i < detectors.size(); ++i) Ref(detectors[i])->Decide();
}

void BuildingHudStateChecker::ResetDetector() {
    for (size_t i = 0; i < detectors.size(); ++i) Ref(detectors[i])->Reset();
}

Ptr<BSDetector> BuildingHudStateChecker::CurrentActiveDetector(StateCheckerGroup group) const {
    for (const Ref<BSDetector>& detector : detectors)
        if (detector->Group() == group && detector->IsShow()) return detector;
    return nullptr;
}

Ptr<BSDetector> BuildingHudStateChecker::TryGetDetector(DetectorKind kind) const {
    for (const Ref<BSDetector>& detector : detectors)
        if (detector->Kind == kind) return detector;
    return nullptr;
}
