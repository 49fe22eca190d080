#pragma once
// The travelling trader, for other features.

namespace Businessmen {

bool HasNews();  // the trader is selling, and the player hasn't looked since the login
void ShowView();

}  // namespace Businessmen
