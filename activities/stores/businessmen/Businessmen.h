#pragma once
// The travelling merchant, for other features.

namespace Businessmen {

bool HasNews();  // he is selling, and the player hasn't looked since the login
void ShowView();

}  // namespace Businessmen
