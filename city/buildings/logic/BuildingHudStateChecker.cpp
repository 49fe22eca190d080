/*
 * Runs the detectors of one building: the list comes from the building's spec, each one decides on
 * a tick, and a query picks the one to show.
 */
#include "city/buildings/logic/BuildingHudStateChecker.h"

#include "city/buildings/BuildingLogic.h"
#include "city/buildings/logic/BuildingSpec.h"

void BuildingHudStateChecker::InitCheckers() {
    mDetectors = BuildingSpecs::GetSpec(mTarget.BModel()->Type).GetDetectorChecker(mTarget);
}

// A detector may change the building, and with it this list.
void BuildingHudStateChecker::OnTick() {
    // The size is read anew at each step and the Ref holds the running detector, so the list may
    // shrink meanwhile.
    for (size_t i = 0; i < mDetectors.size(); ++i) Ref(mDetectors[i])->Decide();
}

void BuildingHudStateChecker::ResetDetector() {
    for (size_t i = 0; i < mDetectors.size(); ++i) Ref(mDetectors[i])->Reset();
}

Ptr<BSDetector> BuildingHudStateChecker::CurrentActiveDetector(StateCheckerGroup group) const {
    // List order is the priority within a group.
    for (const Ref<BSDetector>& detector : mDetectors)
        if (detector->Group() == group && detector->IsShow()) return detector;
    return nullptr;
}

Ptr<BSDetector> BuildingHudStateChecker::TryGetDetector(DetectorKind kind) const {
    for (const Ref<BSDetector>& detector : mDetectors)
        if (detector->Kind == kind) return detector;
    return nullptr;
}
