#pragma once
// The detectors of one building, in the order in which they decide.

#include "city/buildings/hud/BSDetector.h"

class BuildingHudStateChecker {
public:
    explicit BuildingHudStateChecker(BuildingLogic& target) : mTarget(target) {}

    void InitCheckers();  // those of the building's kind
    void ClearCheckers() { mDetectors.clear(); }
    void OnTick();
    void ResetDetector();
    Ptr<BSDetector> CurrentActiveDetector(StateCheckerGroup group) const;
    Ptr<BSDetector> TryGetDetector(DetectorKind kind) const;

private:
    BuildingLogic& mTarget;
    RefList<BSDetector> mDetectors;
};
