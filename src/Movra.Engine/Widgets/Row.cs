using Movra.Engine.Templates;

namespace Movra.Engine.Widgets;

/// <summary>Arranges its children side by side from left to right, vertically centred.</summary>
[TemplateKind("row")]
public sealed class Row() : StackLayout(StackAlign.Center)
{
    private protected override bool IsRow => true;
}
