namespace Movra.Game;

/// <summary>Something that only a newer client can show.</summary>
public sealed class XMapUnknown : XMapItem
{
    protected override string Target => "icon";

    public override void SetItem(JsonTree data) => ShowSprite("icon", "0");

    protected override void OnTap() => UIMapUnknown.Show(info);
}
