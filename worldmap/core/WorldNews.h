#pragma once
// Pushes that are shown to the player as text.

class SFSObject;
class WorldMapSystem;

namespace WorldNews {
void ReceivePushAllianceMassMarch(WorldMapSystem& world, const SFSObject& push);  // an ally has begun a rally
void ReceivePushSinglePVPReward(WorldMapSystem& world, const SFSObject& push);    // his scouts have found something
}  // namespace WorldNews
