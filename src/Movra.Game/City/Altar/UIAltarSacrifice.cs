namespace Movra.Game;

/// <summary>Shows the effects of the altar's blessing and how long the current blessing lasts.</summary>
public class UIAltarSacrifice : PlayerScreen
{
    /// <summary>
    /// Maps a listed effect to the column with its value and to its icon. All other effects have a column of the same
    /// name and no icon.
    /// </summary>
    private static readonly Dictionary<string, (string Effect, string Icon)> s_effects = new()
    {
        ["atk_B16"] = ("atk_p", "icon_gongji_34"),
        ["def_B16"] = ("def_a", "fangyuli"),
        ["hp"] = ("hp", "shengmingli"),
        ["spd_march"] = ("spd_march", "xingjunsudu"),
    };

    public static void Show(string slotId) =>
        City.AltarView(reply =>
            UIMgr.instance.ShowUI("AltarSacrificeUI", JsonTree.Create("build_idu", slotId, "data", reply)));

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(ShowEffects, BuildingsPath);
    }

    protected override void Draw()
    {
        ShowEffects();
        UpdateAddProgress(Args.GetSubJsonTree("data") ?? JsonTree.Empty);
    }

    private void ShowEffects()
    {
        var row = ZubCityController.GetBuildingCfg(Building.GetString("build_id"), Building.GetInt("build_lv"))
            ?? JsonTree.Empty;
        SetText("title", BuildingScreens.Title(Building));
        xWidget<XList>("List").Fill(row.SubTree("effect_show").GetKeys().Where(static key => key != "strength"),
            (line, key) =>
            {
                var (effect, icon) = s_effects.GetValueOrDefault(key, (key, ""));
                line.SetText("Desc", Text(key));
                var value = row.GetFloat("effect." + effect);
                line.SetText("AddNum", value > 0 ? value.ToString("+0.00%", CultureInfo.InvariantCulture) : "--");
                line.GetWidget<Sprite>("AddTypeIcon").SetSpriteName(icon);
            });
    }

    private void UpdateAddProgress(JsonTree blessing)
    {
        var endTime = blessing.GetInt("endTime");
        SetActive("ProgressBar", Now < endTime);
        if (Now < endTime)
            Object.StartTimer(endTime - Now, endTime - blessing.GetInt("startTime"),
                () => City.AltarView(WhileOpen(UpdateAddProgress)));
    }
}
