#pragma once

#include <string_view>

// Logs the error "there is no text mail_title", once for each: a list would ask for it in every row.
void TellMissing(std::string_view kind, std::string_view name);
