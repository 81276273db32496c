#pragma once

#include <QList>

#include <optional>
#include <utility>

// The records of one kind in a study, each named by its slot.
//
// Slots count from 1; 0 means none. A slot is handed out once: after its record is destroyed it
// stays empty, so a slot kept across events names the same record or none. Records come in the
// order in which they were added. A copy shares its records until one side changes.
template <typename T> class Liste {
public:
    int ajouter(T enregistrement) {
        m_places.append(std::move(enregistrement));
        ++m_nombre;
        return dernierePlace();
    }

    void retirer(int place) {
        if (contient(place)) {
            m_places[place - 1].reset();
            --m_nombre;
        }
    }

    bool contient(int place) const {
        return place > 0 && place <= m_places.size() && m_places.at(place - 1).has_value();
    }

    // The record of a slot that holds one.
    const T &operator[](int place) const {
        Q_ASSERT(contient(place));
        return *m_places.at(place - 1);
    }

    // The same, to be changed. Any change may move the records: keep slots, not references.
    T &modifier(int place) {
        Q_ASSERT(contient(place));
        return *m_places[place - 1];
    }

    int nombre() const { return m_nombre; }
    bool estVide() const { return m_nombre == 0; }
    // The greatest slot handed out so far: what an array indexed by slot must reach.
    int dernierePlace() const { return int(m_places.size()); }

    // The first slot after `place` that holds a record, or 0. To change the records, go through
    // them by for (int place = 0; (place = liste.suivante(place));).
    int suivante(int place) const {
        for (int p = place + 1; p <= m_places.size(); ++p) {
            if (m_places.at(p - 1))
                return p;
        }
        return 0;
    }

    // for (auto [place, etape] : liste) goes through the records in order.
    class const_iterator {
    public:
        const_iterator(const Liste &liste, int place) : m_liste(&liste), m_place(place) {}
        std::pair<int, const T &> operator*() const { return {m_place, (*m_liste)[m_place]}; }
        const_iterator &operator++() {
            m_place = m_liste->suivante(m_place);
            return *this;
        }
        bool operator==(const const_iterator &autre) const { return m_place == autre.m_place; }

    private:
        const Liste *m_liste;
        int m_place;
    };
    const_iterator begin() const { return {*this, suivante(0)}; }
    const_iterator end() const { return {*this, 0}; }

    bool operator==(const Liste &) const = default;

private:
    QList<std::optional<T>> m_places;
    int m_nombre = 0;
};
