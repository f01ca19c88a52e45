namespace Movra.Game;

/// <summary>Shows the allied soldiers in the player's embassy.</summary>
public class UISupportLegion : WorldScreen
{
    public const string Screen = "SupportLegionUI";

    private string build_idu => Args.GetString("build_idu");

    public static void Show(string build_idu) => Open(Screen, "build_idu", build_idu);

    /// <summary>
    /// Fills a list with rows of the template part "guestkind", and returns the total number of soldiers.
    /// </summary>
    public static int ShowSoldiers(XList list, JsonTree formation)
    {
        var kinds = formation.GetSubJsonTreeList("soldier");
        list.Fill(kinds, static (item, kind) =>
        {
            var row = ConfigManager.Row("soldier", kind.GetString("k"));
            item.GetWidget<Sprite>("picture").SetSpriteName(kind.GetString("k"));
            item.GetWidget<Sprite>("icon").SetSpriteName("soldier_type_" + row.GetInt("type"));
            item.SetText("name", Text(row.GetString("name")));
            item.SetText("count", kind.GetInt("v"));
        });
        return kinds.Sum(static kind => kind.GetInt("v"));
    }

    [Callable]
    public void OnEmbassyHelpData(JsonTree data)
    {
        // Takes the limit from the embassy's level, even if the screen was opened from the market.
        var limit = City.GetCurBuildingCfg(EnumBuildName.Embassy)?.GetInt("effect.friendly_forces_limit") ?? 0;
        var count = ShowSoldiers(List("soldierList"), data.SubTree("helpFormation"));
        SetText("SupportNum", NameValue("Maincity_118", NumberFormat.Fraction(count, limit)));
        xWidget<ProgressBar>("room").Value = (float)count / Math.Max(1, limit);
        SetActive("SupportTip", count < 1);
        SetActive("EmbassyRepatriate", count >= 1);
    }

    protected override void OnStart()
    {
        base.OnStart();
        CloseOnTap("UpgradeBtn", () => ZubCityController.ShowBuildUpgradePanel(build_idu));
        OnTap("SupportBtn", ChooseAlly);
        OnTap("EmbassyRepatriate", static () =>
            ShowConfirm(Text("Maincity_129"), static () => World.ReqEmbassyRepatriate(WorldController.Reinforcements)));
    }

    protected override void Draw()
    {
        OnEmbassyHelpData(World.helpFormation);
        World.ReqEmbassyHelp();
        var building = City.GetBuildByIdu(build_idu)?.GetString("build_id") ?? "";
        SetActive("UpgradeBtn", building == EnumBuildName.Embassy);
        if (building == EnumBuildName.Embassy)
            BuildingController.CheckTaskUpgradeGrowTask(xSubObject("UpgradeBtn"), building, false);
    }

    private static void ChooseAlly()
    {
        if (Check(Union.gid != "", "clan_power24"))
            UIStrongestUnionMember.Show(UIStrongestUnionMember.Support, Union.gid);
        else
            UIStrongestUnionJoin.Show(false);
    }
}
