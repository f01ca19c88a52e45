namespace Movra.Game;

/// <summary>Explains war fever, either on request or as a warning before a march that causes it.</summary>
public class UIWarFever : WorldScreen
{
    private const int MaxCastleLevelWithoutFever = 8, MaxNormalLevel = 30;

    public enum STATE
    {
        NORMAL,
        CONFIRM,
    }

    /// <summary>
    /// Warns the player that his next action causes war fever, and calls back when he confirms. Calls back at once if
    /// no warning is needed.
    /// </summary>
    public static void Check(StdCallbackFunc cb)
    {
        if (IsUnlocked("FANATICAL") && Buffs.IsNeedPopupTip() && City.castleLevel > MaxCastleLevelWithoutFever)
            Show(STATE.CONFIRM, cb);
        else
            cb();
    }

    /// <summary>
    /// Checks whether an army can reach a cell. If so, warns of war fever like <see cref="Check(StdCallbackFunc)"/>.
    /// </summary>
    public static void Check(int k, int x, int y, StdCallbackFunc cb, MARCH_TP marchTp,
        StdCallbackFunc? cbNoCanMarch = null)
    {
        if (World.CheckCanMarch(x, y, marchTp))
            Check(cb);
        else
            cbNoCanMarch?.Invoke();
    }

    public static void Show(STATE state, StdCallbackFunc? cb = null) =>
        Lord.ViewLordInfo(lord => Open("WarFeverUI", "state", (int)state, "cb", cb, "lordData", lord));

    public static void ShowUI() => Show(STATE.CONFIRM);

    protected override void OnStart()
    {
        base.OnStart();
        CloseOnTap("btn_confirm", () =>
        {
            if (xWidget<Toggle>("checkbox").Value)
                PlayerPrefsManager.SetInt(ZubBuffController.DONT_REMIND_FLAG_FORVER, 1);
            (Args.GetObject("cb") as StdCallbackFunc)?.Invoke();
        });
    }

    protected override void Draw()
    {
        xWidget<Toggle>("checkbox").Value = false;
        SetActive("operation_area", (STATE)Args.GetInt("state") == STATE.CONFIRM);
        var rows = ConfigManager.GetConfig("craze_buff").Rows().Select(row => row.Row).ToList();
        var playerRow = rows.Find(row =>
            City.castleLevel >= row.GetInt("limit_min") && City.castleLevel <= row.GetInt("limit_max"));
        foreach (var (index, bonus) in ((string[])["atk_a", "def_a", "hp"]).Index())
        {
            SetText($"effect_item{index}/name", Text("buff_name_fanatical_" + bonus));
            SetText($"effect_item{index}/value", playerRow == null
                ? "0%" : FormatPercent(playerRow.GetFloat("effect." + bonus)));
        }
        List("xlist").Fill(rows, static (line, row) =>
        {
            var (from, to) = (row.GetInt("limit_min"), row.GetInt("limit_max"));
            line.SetText("name",
                to > MaxNormalLevel
                    ? $"{(to - MaxNormalLevel) / 10} {Text("Maincity_349")}"
                    : from == to ? $"{from}" : $"{from}-{to}");
            line.SetText("value",
                Text("company_free_time",
                    (row.GetInt("craze_time") / 60).ToString("F2", CultureInfo.InvariantCulture)));
        });
    }
}
