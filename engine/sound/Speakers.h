#pragma once
// The sound device. Without one, and in tests, every sound runs just the same, but isn't heard.

namespace Speakers {
void Use();        // by a program with a window, before its first sound
bool AreHeard();   // once the mixer is open
void OpenMixer();  // sounds can be read from here on; throws when even that fails
}  // namespace Speakers
