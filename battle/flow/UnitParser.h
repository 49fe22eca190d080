#pragma once
// Reads a battle's units, their damage and their bonuses from the server's reply.

class BattleMapArrangement;
class SFSObject;

// These fill the layer's containers. They return false if there is no list of units. Call BattleBuffParser after them,
// as they clear what it fills.
namespace UnitParser {
bool OnResponseClimbAttack(BattleMapArrangement& arrangement, const SFSObject& reply);
bool OnResponseClimbEditor(BattleMapArrangement& arrangement, const SFSObject& reply);
}  // namespace UnitParser
namespace BattleBuffParser {
void OnResponseClimbAttack(BattleMapArrangement& arrangement, const SFSObject& reply);
}
