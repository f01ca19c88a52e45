namespace Movra.Game;

/// <summary>Explains what a type of alliance building is for.</summary>
public class UIUnionBuildingInfo : WorldScreen
{
    /// <param name="data">The building's row in "union_build".</param>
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
        SetText("rules", SiteRecord.GetRules((MAP_TP)Args.GetInt("type")));
    }
}
