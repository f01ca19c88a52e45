namespace Movra.Game;

/// <summary>A reward chest, closed or open. A chest that can be opened glows and pulses.</summary>
[RequiresChild("normal")]
[RequiresChild("opened")]
public sealed class XBox : XUIBehaviour
{
    public void SetBoxOpen(bool isOpen)
    {
        SetHighlight(false);
        FindChild("normal")?.SetActive(!isOpen);
        FindChild("opened")?.SetActive(isOpen);
    }

    public void SetHighlight(bool highlight)
    {
        Object.SetScale(1);
        if (highlight)
            ScaleTween.Begin(Object, 0.5f, new Vector3(1.1f)).Repeat = TweenRepeat.PingPong;
        else if (Object.GetComponent<ScaleTween>() is { } tween)
            tween.Enabled = false;
        FindChild("light")?.SetActive(highlight);
    }
}
