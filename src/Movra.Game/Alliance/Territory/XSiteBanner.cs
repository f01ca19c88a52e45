namespace Movra.Game;

/// <summary>The picture that leads the screens of an alliance's building.</summary>
public sealed class XSiteBanner : XUIBehaviour
{
    public void Show(string buildId) =>
        xWidget<Sprite>("TargetIcon")
            .SetSpriteName(ZubUnionController.GetUnionBuildingCfgById(buildId)?.GetString("icon") ?? "null");
}
