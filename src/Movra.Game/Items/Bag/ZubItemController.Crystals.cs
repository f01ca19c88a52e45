namespace Movra.Game;

public partial class ZubItemController
{
    private const int CrystalMaxLv = 9;

    public static int GetCrystalMaxLv() => CrystalMaxLv;

    public static bool CrystalIsMaxLv(string id) =>
        ConfigManager.GetConfig("kelda_crystal", id)?.GetInt("1.lv") >= CrystalMaxLv;
}
