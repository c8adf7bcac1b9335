#pragma once
// `ZELGameGuiManager::showToast` shows them.

// Moves the toast that is shown above an open NPC dialog, whose first line it would cover. Call it when the
// dialog opens.
void keepToastOffNpcDialog();
