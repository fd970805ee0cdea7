#include "engine/graphics/Program.h"

#include <GLES3/gl3.h>
#include <fmt/format.h>

#include <stdexcept>

#include "engine/Text.h"

namespace Kas {

namespace {

unsigned Compile(GLenum kind, const std::string& source) {
  unsigned shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  int isGood = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
  if (isGood) return shader;
  char log[2000] = "";
  glGetShaderInfoLog(shader, sizeof log, nullptr, log);
  glDeleteShader(shader);
  throw std::runtime_error(fmt::format("a shader can't be compiled: {}", log));
}

}  // namespace

Program::Program(std::string_view source, std::string_view switches) {
  std::string header = "#version 300 es\nprecision highp float;\nprecision highp sampler2DArray;\n";
  for (auto name : SplitList(switches, ' ')) header += fmt::format("#define {}\n", name);
  program_ = glCreateProgram();
  for (auto [kind, name] : {std::pair(GL_VERTEX_SHADER, "VERTEX"), std::pair(GL_FRAGMENT_SHADER, "FRAGMENT")}) {
    unsigned shader = Compile(GLenum(kind), fmt::format("{}#define {}\n#line 1\n{}", header, name, source));
    glAttachShader(program_, shader);
    glDeleteShader(shader);
  }
  glLinkProgram(program_);
  int isGood = 0;
  glGetProgramiv(program_, GL_LINK_STATUS, &isGood);
  if (isGood) return;
  char log[2000] = "";
  glGetProgramInfoLog(program_, sizeof log, nullptr, log);
  throw std::runtime_error(fmt::format("a shader can't be linked: {}", log));
}

Program::~Program() { glDeleteProgram(program_); }

void Program::Use() const { glUseProgram(program_); }

int Program::GetLocation(const std::string& name) const {
  auto [entry, isNew] = locations_.try_emplace(name, -1);
  if (isNew) entry->second = glGetUniformLocation(program_, name.c_str());
  return entry->second;
}

}  // namespace Kas
