#pragma once
// Files of the crafting windows. Their names were damaged by a conversion long ago, and the packs know them
// only like this.

namespace craftingFile {
inline constexpr char kPanel[] = "\\Spr\\Ui3\\����װ��\\��ͼ.spr";
inline constexpr char kClose[] = "\\spr\\Ui3\\����װ��\\�ر�.spr";
inline constexpr char kCompoundTab[] = "\\spr\\Ui3\\����װ��\\������ҳͼ��.spr";
inline constexpr char kDistillTab[] = "\\spr\\Ui3\\����װ��\\��ȡ��ҳͼ��.spr";
inline constexpr char kForgeTab[] = "\\spr\\Ui3\\����װ��\\�����ҳͼ��.spr";
inline constexpr char kEnchaseTab[] = "\\spr\\Ui3\\����װ��\\��Ƕ��ҳͼ��.spr";
inline constexpr char kAtlasTab[] = "\\spr\\Ui3\\����װ��\\ͼ�׷�ҳͼ��.spr";
inline constexpr char kCompoundPage[] = "\\Spr\\Ui3\\����װ��\\��ҳ�ϳ�.spr";
inline constexpr char kDistillPage[] = "\\spr\\Ui4\\������\\��Ʒ����\\����ҳ��.spr";
inline constexpr char kForgePage[] = "\\Spr\\Ui3\\����װ��\\��ҳ����.spr";
inline constexpr char kAtlasPage[] = "\\Spr\\Ui3\\����װ��\\��ҳͼ��.spr";
inline constexpr char kRules[] = "\\Ui\\Ui3\\����װ������.ini";
}  // namespace craftingFile
