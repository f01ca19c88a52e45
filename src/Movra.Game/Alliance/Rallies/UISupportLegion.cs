namespace Movra.Game;

/// <summary>Shows the allied soldiers in the player's embassy.</summary>
public class UISupportLegion : WorldScreen
{
    public const string Screen = "SupportLegionUI";

    private string slotId => Args.GetString("build_idu");

    public static void Show(string slotId) => Open(Screen, "build_idu", slotId);

    /// <summary>
    /// Lists an army's soldiers by type, with the template part "guestkind", and returns their total number.
    /// </summary>
    public static int ShowSoldiers(XList list, JsonTree formation)
    {
        var soldierTypes = formation.GetSubJsonTreeList("soldier");
        list.Fill(soldierTypes, static (item, soldiers) =>
        {
            var row = ConfigManager.Row("soldier", soldiers.GetString("k"));
            item.GetWidget<Sprite>("picture").SetSpriteName(soldiers.GetString("k"));
            item.GetWidget<Sprite>("icon").SetSpriteName("soldier_type_" + row.GetInt("type"));
            item.SetText("name", Text(row.GetString("name")));
            item.SetText("count", soldiers.GetInt("v"));
        });
        return soldierTypes.Sum(static soldiers => soldiers.GetInt("v"));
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
        CloseOnTap("UpgradeBtn", () => ZubCityController.ShowBuildUpgradePanel(slotId));
        OnTap("SupportBtn", ChooseAlly);
        OnTap("EmbassyRepatriate", static () =>
            ShowConfirm(Text("Maincity_129"), static () => World.ReqEmbassyRepatriate(WorldController.Reinforcements)));
    }

    protected override void Draw()
    {
        OnEmbassyHelpData(World.helpFormation);
        World.ReqEmbassyHelp();
        var building = City.GetBuildByIdu(slotId)?.GetString("build_id") ?? "";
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
