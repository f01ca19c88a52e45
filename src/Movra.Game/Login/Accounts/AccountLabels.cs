namespace Movra.Game;

/// <summary>The kinds of accounts that can be bound, and the labels that tell about them.</summary>
internal static class AccountLabels
{
    private const string Good = "09AC01";
    private const string Bad = "BB0303";

    /// <summary>Kinds with the prefix of their labels.</summary>
    public static readonly (string Kind, string Name)[] All =
        [("GP", "Google"), ("FB", "Facebook"), ("GC", "GameCenter"), ("AS", "Apple"), ("HW", "HuaWei"),
            ("PH", "Phone")];

    /// <summary>Whose account is bound, or that none is.</summary>
    public static string Of(JsonTree view, string kind) => IsBound(view, kind)
        ? $"{Markup.Escape(view.GetString("binding_name." + kind))} [{Good}]({Localization.Get("Maincity_494")})[-]"
        : $"({Localization.Get("Maincity_495")})";

    public static string OfAll(JsonTree view) =>
        IsAnyBound(view)
            ? $"[{Good}]{Localization.Get("Mobile_Accsetting_10")}"
            : $"[{Bad}]{Localization.Get("Mobile_Accsetting_11")}";

    public static bool IsBound(JsonTree view, string kind) => view.GetString("binding_data." + kind).Length > 0;

    public static bool IsAnyBound(JsonTree view) => Array.Exists(All, account => IsBound(view, account.Kind));
}
