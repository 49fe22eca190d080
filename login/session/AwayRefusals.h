#pragma once
// For actions that don't work on other servers. Each returns whether the action is refused, and tells him so.

bool IsRefusedOnOtherServers();
bool IsRefusedInSinglePVP();  // a war of single players
