namespace Movra.Game;

/// <summary>The properties of a product in Huawei's store that the game uses.</summary>
public readonly record struct HuaweiSkuInfo(string ProductId, string Price, long MicrosPrice, string Currency)
{
    public static HuaweiSkuInfo FromJson(JsonTree product) => new(
        product.GetString(nameof(ProductId)), product.GetString(nameof(Price)), product.GetInt64(nameof(MicrosPrice)),
        product.GetString(nameof(Currency)));
}
