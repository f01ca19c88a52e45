namespace Movra.Game;

/// <summary>The marker of an object whose type this version of the client doesn't know.</summary>
public sealed class XMapUnknown : XMapItem
{
    protected override string TapTarget => "icon";

    public override void SetItem(JsonTree data) => ShowSprite("icon", "0");

    protected override void OnTap() => UIMapUnknown.Show(info);
}
