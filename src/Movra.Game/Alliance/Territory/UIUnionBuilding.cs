namespace Movra.Game;

/// <summary>Lists the buildings that the alliance has on the map, and those that it could build.</summary>
public class UIUnionBuilding : XUnionUI
{
    public const string Screen = "UnionBuildingUI";

    protected override bool IsForMembers => true;

    public static void Show() => Open(Screen);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        SetActive("info", false);
        Union.RequestUnionBuildingData(_ => UpdateList());
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOnBuildingChange(UpdateList);
    }

    public void UpdateList()
    {
        SetActive("info", true);
        ShowSection("7", MAP_TP.GUILD_BASE, Union.GetUnionBuildingBaseData(MAP_TP.GUILD_BASE));
        ShowSection("8", MAP_TP.GUILD_FLAG, Union.GetUnionBuildingFlagData(MAP_TP.GUILD_FLAG));
        ShowSection("9", MAP_TP.RES, Union.GetUnionBuildingResCenterData());
        ShowSection("3", MAP_TP.GUIDE_RES, Union.GetUnionResOreData());
    }

    // Looks for the section directly below "info", because the lists contain cells with the same names.
    private void ShowSection(string name, MAP_TP type, List<JsonTree> entries) =>
        xSubObject("info").Need(name).Need<XUnionBuildingItem>().ShowUI(type, entries);
}
