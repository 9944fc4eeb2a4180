namespace Varrowmede.Ui;

/// <summary>Something whose order in the picture moves the layers inside it.</summary>
public interface IUISortingRoot
{
    int SortingOrder { get; }
}
