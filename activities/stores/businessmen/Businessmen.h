#pragma once
// What others ask of the travelling merchant.

namespace Businessmen {

bool HasNews();  // he sells, and hasn't been looked at since the login
void ShowView();

}  // namespace Businessmen
