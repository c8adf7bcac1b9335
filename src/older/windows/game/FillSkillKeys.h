#pragma once

// Puts the learned skills on the eight skill keys, those first that can't be the main attack, once the saved
// ones are restored.
void fillSkillKeys();
