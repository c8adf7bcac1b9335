#pragma once
// The direction of a step on the ground, where a vertical pixel counts twice: 0 is north, then clockwise.
// No step at all gives east.

int directionOf8(float dx, float dyUp);
int directionOf16(float dx, float dyUp);
