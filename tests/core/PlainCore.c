/* A core written against the binary interface alone. It greets the player, shows a square that wanders over the screen,
 * and ends when it is told to. With each frame it sends a message that nobody knows and one that is damaged. */
#include <stdint.h>
#include <string.h>

typedef int32_t (*Send)(int32_t size);

static const int32_t RecordSize = 204;

static int32_t WriteRecord(uint8_t *at, const char *name, const void *body, int32_t size) {
  int32_t nameSize = (int32_t)strlen(name);
  memcpy(at, &nameSize, 4);
  memcpy(at + 4, name, (size_t)nameSize);
  memcpy(at + 4 + nameSize, &size, 4);
  memcpy(at + 8 + nameSize, body, (size_t)size);
  return 8 + nameSize + size;
}

static int Holds(const uint8_t *answer, int32_t size, const char *name) {
  int32_t nameSize = (int32_t)strlen(name);
  for (int32_t at = 0, recordSize, foundSize; at < size; at += 4 + recordSize) {
    memcpy(&recordSize, answer + at, 4);
    memcpy(&foundSize, answer + at + 4, 4);
    if (foundSize == nameSize && !memcmp(answer + at + 8, name, (size_t)nameSize)) return 1;
  }
  return 0;
}

static void DrawSquare(uint8_t *sprite, int32_t frame) {
  float left = (float)(frame * 2 % 860), right = left + 100;
  const float corners[16] = {left, 100, 0, 0, left, 200, 0, 1, right, 100, 1, 0, right, 200, 1, 1};
  const int32_t blue = (int32_t)0xFFFF8040, alphaMode = 11, noTexture = -1, priority = 100;
  memset(sprite, 0, (size_t)RecordSize);
  memcpy(sprite, corners, sizeof corners);
  for (int corner = 0; corner < 4; ++corner) memcpy(sprite + 64 + 4 * corner, &blue, 4);
  memcpy(sprite + 80, &alphaMode, 4);
  memcpy(sprite + 96, &noTexture, 4);
  memcpy(sprite + 108, &priority, 4);
}

int32_t DllTest(uint8_t *buffer, int32_t bufferSize, Send send, uint8_t *sprites, uint8_t *controls) {
  static const uint8_t frameEnd[] = {0x10, 2}, frameStart[] = {0x10, 1};
  static const uint8_t commit[] = "\x0A\x08" "plaincor";
  static const uint8_t oneSprite[] = {0x18, 1}, foreground[] = {0x08, 1}, cutOff[] = {0x0A, 9};
  (void)bufferSize, (void)controls;

  int32_t size = send(WriteRecord(buffer, "Game.FrameInfo", frameEnd, 2));
  if (size < 0) return 1;
  size = send(WriteRecord(buffer, "Game.LoadConfig", commit, 10));
  for (int32_t frame = 0; size >= 0; ++frame) {
    if (Holds(buffer, size, "Game.TerminateRequest")) return 0;
    DrawSquare(sprites, frame);
    int32_t end = WriteRecord(buffer, "Game.SpriteList", oneSprite, 2);
    end += WriteRecord(buffer + end, "Game.SpriteList", foreground, 2);
    end += WriteRecord(buffer + end, "Game.Unheard", oneSprite, 2);
    end += WriteRecord(buffer + end, "Game.DrawFrame", cutOff, 2);
    end += WriteRecord(buffer + end, "Game.UpdateFrame", "", 0);
    end += WriteRecord(buffer + end, "Game.FrameInfo", frameStart, 2);
    size = send(end);
  }
  return 1;
}
