namespace Movra.Game;

/// <summary>The icon of a hallow, marked if the player wears it.</summary>
public sealed class XHallowItem : XUIBehaviour
{
    public void Show(string id, bool isSelected = false)
    {
        Object.PaintOrHide("icon", id != "" && ConfigManager.GetConfig("item", id) is not null ? id : "");
        Object.Reveal("Label",
            GlobalManager.main_actor!.GetHallowrController()
                .getCurHallow()?.GetString(HallowController.Hallow_ID) == id);
        Object.Reveal("selected", isSelected);
    }
}
