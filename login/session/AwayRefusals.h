#pragma once
// What doesn't work on other servers. Each answers whether he is there, and then tells him.

bool IsRefusedOnOtherServers();
bool IsRefusedInSinglePVP();  // a war of single players
