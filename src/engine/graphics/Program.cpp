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
  char words[2000] = "";
  glGetShaderInfoLog(shader, sizeof words, nullptr, words);
  glDeleteShader(shader);
  throw std::runtime_error(fmt::format("A shader is wrong: {}", words));
}

}  // namespace

Program::Program(std::string_view source, std::string_view switches) {
  std::string start = "#version 300 es\nprecision highp float;\nprecision highp sampler2DArray;\n";
  for (auto name : SplitList(switches, ' ')) start += fmt::format("#define {}\n", name);
  program_ = glCreateProgram();
  for (auto [kind, name] : {std::pair(GL_VERTEX_SHADER, "VERTEX"), std::pair(GL_FRAGMENT_SHADER, "FRAGMENT")}) {
    unsigned part = Compile(GLenum(kind), fmt::format("{}#define {}\n#line 1\n{}", start, name, source));
    glAttachShader(program_, part);
    glDeleteShader(part);
  }
  glLinkProgram(program_);
  int isGood = 0;
  glGetProgramiv(program_, GL_LINK_STATUS, &isGood);
  if (isGood) return;
  char words[2000] = "";
  glGetProgramInfoLog(program_, sizeof words, nullptr, words);
  throw std::runtime_error(fmt::format("A shader can't be linked: {}", words));
}

Program::~Program() { glDeleteProgram(program_); }

void Program::Use() const { glUseProgram(program_); }

int Program::GetPlace(const std::string& name) const {
  auto [entry, isNew] = places_.try_emplace(name, -1);
  if (isNew) entry->second = glGetUniformLocation(program_, name.c_str());
  return entry->second;
}

}  // namespace Kas
