#pragma once

// Asks before an enmity is declared: nobody can take it back.
void askToHunt(int npc);  // a slot in `Npc`
