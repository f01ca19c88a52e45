namespace Movra.Game;

/// <summary>The icon of a hallow, marked if the player wears it.</summary>
public sealed class XHallowItem : XUIBehaviour
{
    public void Show(string id, bool isSelected = false)
    {
        Object.SetSpriteOrHide("icon", id != "" && ConfigManager.GetConfig("item", id) is not null ? id : "");
        Object.SetActive("Label",
            GlobalManager.main_actor!.GetHallowrController()
                .getCurHallow()?.GetString(HallowController.Hallow_ID) == id);
        Object.SetActive("selected", isSelected);
    }
}
