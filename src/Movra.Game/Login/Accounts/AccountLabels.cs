namespace Movra.Game;

/// <summary>The kinds of accounts that can be bound, and the texts that show whether they are.</summary>
internal static class AccountLabels
{
    private const string BoundColor = "09AC01";
    private const string UnboundColor = "BB0303";

    /// <summary>Each kind of account, with the prefix of the names of its widgets.</summary>
    public static readonly (string Kind, string Name)[] Kinds =
        [("GP", "Google"), ("FB", "Facebook"), ("GC", "GameCenter"), ("AS", "Apple"), ("HW", "HuaWei"),
            ("PH", "Phone")];

    /// <summary>Returns the name of the bound account, or a text saying that none is bound.</summary>
    public static string GetText(JsonTree bindings, string kind) => IsBound(bindings, kind)
        ? $"{Markup.Escape(bindings.GetString("binding_name." + kind))} "
            + $"[{BoundColor}]({Localization.Get("Maincity_494")})[-]"
        : $"({Localization.Get("Maincity_495")})";

    public static string GetSummary(JsonTree bindings) =>
        IsAnyBound(bindings)
            ? $"[{BoundColor}]{Localization.Get("Mobile_Accsetting_10")}"
            : $"[{UnboundColor}]{Localization.Get("Mobile_Accsetting_11")}";

    public static bool IsBound(JsonTree bindings, string kind) => bindings.GetString("binding_data." + kind).Length > 0;

    public static bool IsAnyBound(JsonTree bindings) => Array.Exists(Kinds, account => IsBound(bindings, account.Kind));
}
