namespace Movra.Game;

public sealed partial class UICityMenu
{
    /// <summary>A button of the menu.</summary>
    /// <param name="name">Text of the button, in the player's language.</param>
    /// <param name="type">One of the constants below if tasks or guides need to find the button; otherwise
    /// empty.</param>
    public sealed record CityMenuData(string name, string icon_name, StdCallbackFunc? cb, string type = "")
    {
        public const string TYPE_DETAIL = "TYPE_DETAIL";
        public const string TYPE_UPGRADE = "TYPE_UPGRADE";
        public const string TYPE_TRAIN_SOLDIER = "TYPE_TRAIN_SOLDIER";
        public const string TYPE_CURE_SOLDIER = "TYPE_CURE_SOLDIER";
        public const string TYPE_DEFENCE = "TYPE_DEFENCE";
        public const string TYPE_TECH = "TYPE_TECH";
        public const string TYPE_PUB = "TYPE_PUB";
        public const string TYPE_ZHUZHA = "TYPE_ZHUZHA";
    }
}
