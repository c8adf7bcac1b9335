#pragma once
// The names of the files below "\settings\npcres\" and of their columns. Most were damaged when the data was
// converted. The files bear the damaged names, so these must stay as they are, byte for byte.

namespace npcres {

inline constexpr char kFolder[] = "\\settings\\npcres\\";

// Files. The lists of actions are given without their folder.
inline constexpr char kCharacterActions[] = "������ű�.txt";                     // the actions of players
inline constexpr char kNpcActions[] = "npc������.txt";                          // the actions of characters
inline constexpr char kKinds[] = "\\settings\\npcres\\��������.txt";            // the types of bodies
inline constexpr char kOrdinarySprites[] = "\\settings\\npcres\\��ͨnpc��Դ.txt";  // type and action: the sprite
inline constexpr char kOrdinaryInfo[] =
    "\\settings\\npcres\\��ͨnpc��Դ��Ϣ.txt";  // the same: frames, directions, interval
inline constexpr char kOrdinarySounds[] = "\\settings\\npcres\\npc���������.txt";       // the same: the sound
inline constexpr char kCharacterShadows[] = "\\settings\\npcres\\���Ƕ�����Ӱ��Ӧ��.txt";  // for players
inline constexpr char kCharacterSounds[] = "\\settings\\npcres\\���Ƕ��������.txt";
inline constexpr char kStateGraphics[] = "\\settings\\npcres\\״̬ͼ�ζ��ձ�.txt";

// Columns of the table of types
inline constexpr char kKindColumn[] = "��������";               // "SpecialNpc": put together from parts
inline constexpr char kPathColumn[] = "��Դ�ļ�·��";              // the folder of its sprites
inline constexpr char kPartsColumn[] = "����˵���ļ���";          // the file that names its parts
inline constexpr char kStyleOnFootColumn[] = "������Ϊ������1";  // the action by weapon
inline constexpr char kStyleOnHorseColumn[] = "������Ϊ������2";
inline constexpr char kSortColumn[] = "������ͼ˳���";  // the file with the drawing order

// Tables of parts
inline constexpr char kSharedColumn[] = "�ڲ�����";  // 1: the sprites are those of the other sex
inline constexpr char kInfoEnding[] = "��Ϣ.txt";    // of the table with frames and directions
inline constexpr char kWomenFile[] =
    "Ů������";  // in the names of tables whose sprites have a folder of their own

// The short effects of commands
inline constexpr char kInstantEffects[] = "\\settings\\npcres\\˲����Ч.txt";

}  // namespace npcres
