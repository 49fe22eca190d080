#pragma once
// The titles of the kinds of tasks that many events share. A kind is also the id of the jump to where it is done.

#include <string>

// {0} is how far he is, or how much is asked for. Empty for a kind without a title.
std::string GetActivityTaskTitle(int32_t jumpID);
