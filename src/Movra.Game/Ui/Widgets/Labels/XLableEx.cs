namespace Movra.Game;

/// <summary>Opens a clicked link of its label in the system's browser.</summary>
public class XLableEx : XUIBehaviour, IClickReceiver
{
    protected override void OnStart()
    {
        base.OnStart();
        Object.CheckAddComponent<TouchArea>();
    }

    void IClickReceiver.OnClick()
    {
        if (Object.GetComponent<Label>()?.LinkAt(PointerEvents.Current.Pointer.WorldPoint) is { } link)
            DeviceInfo.Current.OpenUrl(link.Trim('\'', '"'));
    }
}
