#pragma once
// The device that makes the noise. Without one, and in tests, every sound runs just the same and nothing is heard.

namespace Speakers {
void Use();  // by a program with a window, before its first sound
bool AreUsed();
void OpenMixer();  // sounds can be read from here on; throws when even that fails
}  // namespace Speakers
