#pragma once
// The clock of the older drawing code. It stands still during a frame. Milliseconds modulo 2^32.
#include <cstdint>

void IR_UpdateTime();  // once before a frame is drawn
uint32_t IR_GetCurrentTime();
uint32_t IR_GetRemainTime(uint32_t interval, uint32_t start);                  // 0 once it is over
void IR_NextFrame(int& frame, int frames, uint32_t interval, uint32_t& time);  // moves an animation on

// Nothing calls this.
bool IR_IsTimePassed(uint32_t interval, uint32_t& last);  // true: `last` is moved on by the interval
