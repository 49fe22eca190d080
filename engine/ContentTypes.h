#pragma once
// What content/ can name of the engine: components in templates, and assets. A new one needs its line in the .cpp.

void AddEngineContentTypes();  // by Engine::Start
