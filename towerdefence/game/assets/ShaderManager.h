#pragma once
// The shaders that the tower defence's materials may name. To the engine a shader is its name.
// Nobody asks for one yet.

#include "engine/object/Component.h"

namespace TD {

class ShadersList : public Component {
public:
    std::vector<std::string> list;
    void ListFields(Fields& f) override { f("list", list); }
};

namespace ShaderManager {

void CacheShader();  // once, until Destory
bool IsLoadedShader();
std::string GetShaderAllowNull(const std::string& name);  // empty for an unknown one
std::string GetShader(const std::string& name);           // a plain one, after an error in the log
void Destory();

}  // namespace ShaderManager
}  // namespace TD
