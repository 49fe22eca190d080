#pragma once
// All emoji, one after another with blanks between them.

extern const char* const EmojiTable;
