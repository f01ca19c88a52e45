namespace Movra.Game;

/// <summary>Tells what a kind of building is for.</summary>
public class UIUnionBuildingInfo : WorldScreen
{
    /// <param name="data">Its row of "union_build".</param>
    public static void Show(MAP_TP type, JsonTree data) => Open("UnionBuildingInfoUI", "type", (int)type, "data", data);

    protected override void Draw()
    {
        if (Args.GetSubJsonTree("data") is not { IsEmpty: false } row)
        {
            Log.Error("UIUnionBuildingInfo data is null");
            NextFrame(_ => CloseUI());
            return;
        }
        SetText("title", ZubUnionController.GetUnionBuildingName(row.GetString("id")));
        xWidget<XSiteBanner>("banner").Show(row.GetString("id"));
        SetText("rules", SiteRecord.RulesOf((MAP_TP)Args.GetInt("type")));
    }
}
