namespace Movra.Game;

/// <summary>The picture at the top of the screens about an alliance building.</summary>
public sealed class XSiteBanner : XUIBehaviour
{
    public void Show(string buildId) =>
        xWidget<Sprite>("TargetIcon")
            .SetSpriteName(ZubUnionController.GetUnionBuildingCfgById(buildId)?.GetString("icon") ?? "null");
}
